#pragma once

class QImage;
class QQuickWindow;
class QSGTexture;

/// Creates a texture for a scene graph node. Call this in `updatePaintNode`.
QSGTexture* pictureTexture(QQuickWindow& window, QImage picture);
