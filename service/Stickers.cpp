#include "Stickers.h"

#include "Areas.h"
#include "Form.h"
#include "KeptFiles.h"
#include "PictureReader.h"
#include "Service.h"

#include <QTemporaryFile>

namespace service {

namespace {

constexpr int sizeLimit = 2 << 20;
constexpr int sideLimit = 512;

StickerCollection& collectionOf(World& world, const QString& account) {
    return world.stickerCollections.find(account) ? world.stickerCollections.edit(account)
                                                  : world.stickerCollections.add({.id = account});
}

QJsonObject described(const Service& service, const Sticker& sticker) {
    return {{"sticker_id", sticker.id}, {"url", service.wire.mediaUrl(sticker.media)}};
}

QJsonValue list(const Service& service, const Call& call) {
    QJsonArray items;
    if (const auto* collection = service.world.stickerCollections.find(call.caller.id))
        for (const auto& id : collection->stickers)
            items.append(described(service, *service.world.stickers.find(id)));
    return QJsonObject{{"items", items}};
}

QJsonValue add(Service& service, const Call& call) {
    const auto key = QString::fromLatin1(call.request.header("idempotency-key"));
    if (key.isEmpty())
        throw Refusal{400, "Idempotency-Key is missing."};
    const auto* known = service.world.stickerCollections.find(call.caller.id);
    if (known && known->uploads.contains(key))
        return described(service, *service.world.stickers.find(known->uploads.at(key)));
    const auto file = fileIn(call.request);
    if (file.bytes.size() > sizeLimit)
        throw Refusal{413, "The sticker is too large."};
    const auto& sticker = makeSticker(service.world, call.caller.id, file.bytes);
    collectionOf(service.world, call.caller.id).uploads[key] = sticker.id;
    return described(service, sticker);
}

QJsonValue save(Service& service, const Call& call) {
    const auto& message = service.chats.message(call.segment("message"), call.caller.id);
    const auto part = message.content["parts"].toArray().first();
    const auto* sticker = service.world.stickers.find(part["sticker_id"].toString().toLower());
    if (!sticker)
        throw Refusal{404, "This message is no sticker."};
    collectSticker(service.world, call.caller.id, sticker->id);
    return described(service, *sticker);
}

QJsonValue remove(Service& service, const Call& call) {
    auto& stickers = collectionOf(service.world, call.caller.id).stickers;
    if (std::erase(stickers, call.segment("sticker").toLower()) == 0)
        throw Refusal{404, "This sticker is not among yours."};
    return QJsonObject();
}

} // namespace

void collectSticker(World& world, const QString& account, const QString& sticker) {
    auto& stickers = collectionOf(world, account).stickers;
    std::erase(stickers, sticker);
    stickers.insert(stickers.begin(), sticker);
}

const Sticker& makeSticker(World& world, const QString& account, const QByteArray& png) {
    const PictureReader picture(png);
    const auto size = picture.size();
    if (picture.format() != PictureFormat::png || size.isEmpty() ||
        std::max(size.width(), size.height()) > sideLimit)
        throw Refusal{400, "A sticker is a PNG picture of at most 512 pixels."};
    const auto& media =
        keepFile(world, {.id = newId(), .owner = account, .name = "sticker.png", .type = "image/png"}, png);
    const auto& sticker = world.stickers.add({.id = newId(), .media = media.id});
    collectSticker(world, account, sticker.id);
    return sticker;
}

void serveStickers(Service& service) {
    auto& api = service.api;
    api.route("GET", "/me/stickers", [&](const Call& call) { return list(service, call); });
    api.upload("POST", "/me/stickers", [&](const Call& call) { return add(service, call); });
    api.route("PUT", "/me/stickers/from-message/{message}",
              [&](const Call& call) { return save(service, call); });
    api.route("DELETE", "/me/stickers/{sticker}", [&](const Call& call) { return remove(service, call); });
}

} // namespace service
