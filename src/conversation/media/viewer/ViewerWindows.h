#pragma once

#include <QVariantMap>

class QQuickItem;
class QQuickWindow;

/// Creates a hidden window from a QML file, on the same screen as `beside`. Returns null on failure.
QQuickWindow* makeViewerWindow(const QString& file, const QQuickItem& beside, const QVariantMap& properties);
