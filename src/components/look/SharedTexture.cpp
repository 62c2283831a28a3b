#include "SharedTexture.h"

#include "PictureTexture.h"

#include <QHash>
#include <QQuickWindow>
#include <QSGTexture>

std::shared_ptr<QSGTexture> sharedTexture(QQuickWindow* window, const QString& key,
                                          const std::function<QImage()>& draw) {
    // No lock is needed: the scene graph creates and deletes its nodes while the main thread is blocked, one
    // window after the other.
    static QHash<std::pair<QQuickWindow*, QString>, std::weak_ptr<QSGTexture>> textures;
    const std::pair place{window, key};
    if (auto texture = textures.value(place).lock())
        return texture;
    std::shared_ptr<QSGTexture> texture(pictureTexture(*window, draw()), [place](QSGTexture* unused) {
        textures.remove(place);
        delete unused;
    });
    textures.insert(place, texture);
    return texture;
}
