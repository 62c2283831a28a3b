#include "LinkCardModel.h"

#include "ChatDraft.h"
#include "ChatLinkPreviews.h"

namespace {

/// Placeholders, to find out which card a link gets if the service knows its page.
const KnownLink likely{.details = LinkDetails{.title = "?", .authorName = "?"}};

} // namespace

LinkCardModel::LinkCardModel() {
    conversation.onChange(this, &LinkCardModel::follow);
    link.onChange(this, &LinkCardModel::follow);
    composing.onChange(this, [this] { show(known); });
    seen.onChange(this, &LinkCardModel::load);
}

std::optional<ChatLink> LinkCardModel::shown() const {
    const auto& value = link.value();
    return conversation.value() && value.canConvert<ChatLink>() ? std::optional(value.value<ChatLink>())
                                                                : std::nullopt;
}

void LinkCardModel::follow() {
    KnownLink found;
    if (const auto shown = this->shown()) {
        const auto& previews = conversation->get<ChatLinkPreviews>();
        found = {previews.known(*shown), previews.knownSong(*shown)};
    }
    show(found);
    load();
}

/// Sets the card directly. A binding would briefly combine a new link with the details of the previous one.
void LinkCardModel::show(const KnownLink& found) {
    known = found;
    const auto shown = this->shown();
    card = !shown ? QVariantMap() : composing ? linkTile(*shown, known) : linkCard(*shown, known);
    likelyCard =
        shown && !composing && !known.details && !known.song ? linkCard(*shown, likely) : QVariantMap();
}

void LinkCardModel::load() {
    const auto shown = this->shown();
    if (!shown || !seen)
        return loading.stop();
    loading.run({shown->address, shown->trustedOnly}, [this, shown] { return fetch(*shown); });
}

Task<> LinkCardModel::fetch(ChatLink link) {
    const bool isSong = !composing && SongPart::trackIdIn(link.url);
    const bool isComplete = link.supplied && !link.supplied->imageUrl && !link.isPost();
    if (isVynShare(link.url) || (isComplete && !isSong))
        co_return;
    const auto draft = conversation->draft.saved().requestID;
    // Don't load links that are only scrolled past, or that are still being typed.
    co_await sleepFor(composing ? 300ms : 160ms);

    auto& previews = conversation->get<ChatLinkPreviews>();
    if (isSong) {
        try {
            const auto song = co_await previews.song(link);
            // The card may have got another link in the meantime.
            checkCancelled();
            show({known.details, song});
            co_return;
        } catch (const std::exception&) {
            // The service may still know the link as a normal page.
        }
    }
    try {
        const auto details = co_await previews.details(link);
        checkCancelled();
        show({details, {}});
        if (composing)
            storePreview(link, details, draft);
    } catch (const std::exception&) {
        // Don't wait any longer, and show what is known.
        if (!known.details)
            show({LinkDetails(), known.song});
    }
}

/// Saves the details in the draft, so that the recipients see the same preview. Does nothing if the draft has
/// changed in the meantime.
void LinkCardModel::storePreview(const ChatLink& link, const LinkDetails& details,
                                 const QString& draft) const {
    auto changed = conversation->draft.saved();
    const auto first = MessageLink::first(changed.text);
    const bool isDismissed = changed.linkPreview && changed.linkPreview->dismissed;
    if (changed.requestID != draft || !first || first->address != link.address || isDismissed ||
        (!details.headline() && !details.imageUrl))
        return;
    changed.linkPreview = MessageLink{.url = link.address, .preview = details};
    conversation->draft.setSaved(std::move(changed));
}

#include "moc_LinkCardModel.cpp"
