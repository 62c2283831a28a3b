#include "PictureTexture.h"

#include <QQuickWindow>
#include <QSGRendererInterface>
#include <cmath>

QSGTexture* pictureTexture(QQuickWindow& window, QImage picture) {
    // Without a graphics card, Qt doesn't draw what is below an opaque picture. At a fractional scale, the
    // picture doesn't cover all pixels at its edges, and these would stay black. So give it an alpha channel.
    const auto pixels = window.effectiveDevicePixelRatio();
    if (!picture.hasAlphaChannel() && pixels != std::floor(pixels) &&
        window.rendererInterface()->graphicsApi() == QSGRendererInterface::Software)
        picture.convertTo(QImage::Format_ARGB32_Premultiplied);
    return window.createTextureFromImage(picture, picture.hasAlphaChannel()
                                                      ? QQuickWindow::TextureHasAlphaChannel
                                                      : QQuickWindow::TextureIsOpaque);
}
