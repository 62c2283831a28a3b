#include "SharedTexture.h"

#include <QHash>
#include <QQuickWindow>
#include <QSGTexture>

std::shared_ptr<QSGTexture> sharedTexture(QQuickWindow* window, const QString& key,
                                          const std::function<QImage()>& draw) {
    // The scene graph comes here with the main thread stopped, for one window at a time.
    static QHash<std::pair<QQuickWindow*, QString>, std::weak_ptr<QSGTexture>> textures;
    std::weak_ptr<QSGTexture>& known = textures[{window, key}];
    if (auto texture = known.lock())
        return texture;
    std::shared_ptr<QSGTexture> texture(
        window->createTextureFromImage(draw(), QQuickWindow::TextureHasAlphaChannel));
    known = texture;
    return texture;
}
