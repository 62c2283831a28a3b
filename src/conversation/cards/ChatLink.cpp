#include "ChatLink.h"

#include "ArtifactLink.h"
#include "ChatMessage.h"
#include "SharedPart.h"
#include "ShownName.h"
#include "Translated.h"

namespace {

bool showsLink(const ChatMessage& message) {
    const auto& type = message.content.contentType;
    const auto& metadata = message.metadata;
    const bool isMore =
        message.content.decision || (metadata && (metadata->groupInvitation || metadata->artifactAction));
    return message.visible() && (!type || type == u"text") && !isMore;
}

bool isTrusted(const ChatMessage& message, bool own) {
    const auto& author = message.author.user;
    const bool isAgent = message.isVyn() || author.kind == u"ai_resident" || author.userType == 1;
    return !isAgent && (own || author.userType == 0);
}

/// Returns the addresses that a message already shows as a file or a card.
QSet<QUrl> shownAddresses(const MessageContent& content) {
    QSet<QUrl> shown;
    for (const auto& attachment : content.attachments())
        shown.insert(QUrl(attachment.url.value_or(QString())));
    for (const auto& card : cards(content.sharedParts))
        for (const auto& destination : card.destinations())
            shown.insert(destination.url);
    return shown;
}

} // namespace

QString shownHost(const QUrl& url) {
    // So many letters fit into one line of a card.
    constexpr qsizetype maxLength = 34;
    const auto host = cardHost(url);
    return host.size() > maxLength ? u'…' + host.last(maxLength) : host;
}

bool ChatLink::isPost() const {
    const auto host = cardHost(url);
    return host == u"x.com" || host == u"twitter.com";
}

std::optional<ChatLink> ChatLink::of(const QString& text, const Choice& choice) {
    const auto first = MessageLink::first(text, choice.excluding);
    if (!first)
        return std::nullopt;
    ChatLink link{.url = first->url,
                  .address = first->address,
                  .trustedOnly = choice.trustedOnly,
                  .standalone = text.trimmed() == first->address};
    if (choice.selection && !choice.trustedOnly && choice.selection->valid(*first)) {
        if (choice.selection->dismissed)
            return std::nullopt;
        if (!isVynShare(link.url))
            link.supplied = choice.selection->preview;
    }
    return link;
}

std::optional<ChatLink> ChatLink::of(const ChatMessage& message, bool own) {
    if (!showsLink(message))
        return std::nullopt;
    const auto text = bubbleText(message);
    // A quick check, because most messages have no link.
    if (!text.contains('.'))
        return std::nullopt;
    const auto& selection = message.content.linkPreview;
    return of(text, {.selection = selection ? &*selection : nullptr,
                     .trustedOnly = !isTrusted(message, own),
                     .excluding = shownAddresses(message.content)});
}

ChatLink::Label ChatLink::label(const std::optional<LinkDetails>& details) const {
    const auto host = shownHost(url);
    if (isVynShare(url))
        return {url.path().startsWith(u"/p/") ? translated("Vyn OS post") : translated("Mini app"), host};
    if (const auto headline = details ? details->headline() : std::nullopt)
        return {*headline, host};
    return {host, url.path() == u"/" ? QString() : shownName(url.path())};
}
