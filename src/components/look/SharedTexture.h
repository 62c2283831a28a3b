#pragma once

#include <QImage>
#include <QString>
#include <functional>
#include <memory>

class QQuickWindow;
class QSGTexture;

/// Returns a texture that several items of a window share. It is drawn when the first of them needs it, and
/// deleted with the last one. Only call this from `updatePaintNode`.
std::shared_ptr<QSGTexture> sharedTexture(QQuickWindow* window, const QString& key,
                                          const std::function<QImage()>& draw);
