#include "MessageFeature.h"
#include "MessageSticker.h"
#include "Translated.h"
#include "UserStickers.h"

namespace {

std::vector<MenuEntry> stickerEntries(const ShownMessage& shown) {
    const auto part = sticker(*shown.message);
    if (!part || !part->mediaURL())
        return {};
    auto& stickers = shown.conversation.session.get<UserStickers>();
    const bool isOwn = stickers.contains(*part->stickerId);
    return {{.title = isOwn ? translated("In My stickers") : translated("Add to My stickers"),
             .icon = isOwn ? "vyn-symbol-heart-filled" : "vyn-symbol-heart",
             .enabled = !isOwn && !stickers.busy,
             .work = [&stickers, &conversation = shown.conversation, message = shown.message] {
                 stickers.saveInBackground(message, conversation);
             }}};
}

} // namespace

extern const MessageFeature stickerFeature{.entries = stickerEntries};
