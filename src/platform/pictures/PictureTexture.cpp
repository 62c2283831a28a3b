#include "PictureTexture.h"

#include <QQuickWindow>
#include <QSGRendererInterface>
#include <cmath>

QSGTexture* pictureTexture(QQuickWindow& window, QImage picture) {
    // Without a graphics card Qt doesn't draw what lies below an opaque picture. Where a pixel of the views
    // is no whole number of the screen's, the picture misses some at its edges, and they would stay black.
    const auto pixels = window.effectiveDevicePixelRatio();
    if (!picture.hasAlphaChannel() && pixels != std::floor(pixels) &&
        window.rendererInterface()->graphicsApi() == QSGRendererInterface::Software)
        picture.convertTo(QImage::Format_ARGB32_Premultiplied);
    return window.createTextureFromImage(picture, picture.hasAlphaChannel()
                                                      ? QQuickWindow::TextureHasAlphaChannel
                                                      : QQuickWindow::TextureIsOpaque);
}
