#pragma once

#include <QVariantMap>

class QQuickItem;
class QQuickWindow;

/// Makes a window of that view file, where the item is shown and not yet seen. Null when that is impossible.
QQuickWindow* makeViewerWindow(const QString& file, const QQuickItem& beside, const QVariantMap& properties);
