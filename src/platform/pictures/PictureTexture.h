#pragma once

class QImage;
class QQuickWindow;
class QSGTexture;

/// A texture for scene graph nodes: call it from updatePaintNode.
QSGTexture* pictureTexture(QQuickWindow& window, QImage picture);
