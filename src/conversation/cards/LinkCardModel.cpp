#include "LinkCardModel.h"

#include "ChatDraft.h"
#include "ChatLinkPreviews.h"

LinkCardModel::LinkCardModel() {
    card.setBinding([this] {
        const auto shown = this->shown();
        return !shown ? QVariantMap() : composing ? linkTile(*shown, known) : linkCard(*shown, known);
    });
    changes.push_back(room.addNotifier([this] { follow(); }));
    changes.push_back(link.addNotifier([this] { follow(); }));
    changes.push_back(seen.addNotifier([this] { load(); }));
}

std::optional<ChatLink> LinkCardModel::shown() const {
    const auto& value = link.value();
    return value.canConvert<ChatLink>() ? std::optional(value.value<ChatLink>()) : std::nullopt;
}

void LinkCardModel::follow() {
    if (const auto shown = this->shown(); shown && room.value()) {
        const auto& previews = room->get<ChatLinkPreviews>();
        known = KnownLink{previews.known(*shown), previews.knownSong(*shown)};
    }
    load();
}

void LinkCardModel::load() {
    const auto shown = this->shown();
    if (!room.value() || !shown || !seen)
        return loading.stop();
    loading.run({shown->address, shown->trustedOnly}, [this, shown] { return fetch(*shown); });
}

Task<> LinkCardModel::fetch(ChatLink link) {
    const bool isSong = !composing && SongPart::trackIdIn(link.url);
    const bool isComplete = link.supplied && !link.supplied->imageUrl;
    if (isVynShare(link.url) || (isComplete && !isSong))
        co_return;
    const auto draft = room->draft.saved().requestID;
    // What only passes by, or is still being typed, isn't asked for.
    co_await sleepFor(composing ? 300ms : 160ms);

    auto& previews = room->get<ChatLinkPreviews>();
    if (isSong) {
        try {
            const auto song = co_await previews.song(link);
            known = KnownLink{known.value().details, song};
            co_return;
        } catch (const std::exception&) {
            // It may still be known as a page.
        }
    }
    try {
        const auto details = co_await previews.details(link);
        known = KnownLink{details, {}};
        if (composing)
            keep(link, details, draft);
    } catch (const std::exception&) {
        // The card shows what it has, and waits for nothing more.
        if (!known.value().details)
            known = KnownLink{LinkDetails(), known.value().song};
    }
}

/// The others shall see what the person has seen, unless the draft is another one by now.
void LinkCardModel::keep(const ChatLink& link, const LinkDetails& details, const QString& draft) const {
    auto changed = room->draft.saved();
    const auto first = MessageLink::first(changed.text);
    const bool isDismissed = changed.linkPreview && changed.linkPreview->dismissed;
    if (changed.requestID != draft || !first || first->address != link.address || isDismissed ||
        (!details.headline() && !details.imageUrl))
        return;
    changed.linkPreview = MessageLink{.url = link.address, .preview = details};
    room->draft.setSaved(std::move(changed));
}

#include "moc_LinkCardModel.cpp"
