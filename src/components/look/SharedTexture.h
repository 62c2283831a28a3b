#pragma once

#include <QImage>
#include <QString>
#include <functional>
#include <memory>

class QQuickWindow;
class QSGTexture;

/// The texture of a picture that many items of a window show. It is drawn when the first of them asks and
/// goes with the last. For scene graph nodes only: call it from updatePaintNode.
std::shared_ptr<QSGTexture> sharedTexture(QQuickWindow* window, const QString& key,
                                          const std::function<QImage()>& draw);
