#include "MessageTranslations.h"

#include "APIRequest.h"
#include "ChatHistory.h"
#include "MessageRules.h"

#include <QLocale>

namespace {

struct Translated {
    QString text;
};
BOOST_DESCRIBE_STRUCT(Translated, (), (text))

} // namespace

MessageTranslations::MessageTranslations(Conversation& conversation)
    : ChatPart(conversation) {
    connect(&conversation, &Conversation::historyReset, this, [this] { entries = Entries(); });
}

QString MessageTranslations::preferredLanguage() {
    const auto languages = QLocale::system().uiLanguages();
    return languages.isEmpty() || languages.front() == u"C" ? "en" : languages.front();
}

template <class Change>
void MessageTranslations::edit(Change change) {
    auto changed = entries.value();
    change(changed);
    entries = std::move(changed);
}

std::optional<MessageTranslations::Translation> MessageTranslations::of(const ChatMessage& message) const {
    const auto& all = entries.value();
    const auto known = all.find(message.messageId);
    if (known == all.end() || message.recalled() || known->second.source != message.content.displayText())
        return std::nullopt;
    return known->second;
}

void MessageTranslations::translate(const ChatMessage& message, const QString& language) {
    const Translation begun{.source = message.content.displayText(), .language = language};
    if (!conversation.session.token() || conversation.accessDenied ||
        message.conversationId != conversation.id() || !selectable(message) || message.recalled() ||
        begun.source.trimmed().isEmpty())
        return;
    const auto known = of(message);
    if (known && known->language == language && known->state != State::failed) {
        if (known->state == State::hidden) {
            edit([&](Entries& all) { all[message.messageId].state = State::shown; });
            Q_EMIT answered(known->text);
        }
        return;
    }
    edit([&](Entries& all) { all.insert_or_assign(message.messageId, begun); });
    scope.start(fetch(message, begun));
}

Task<> MessageTranslations::fetch(ChatMessage message, Translation begun) {
    auto done = begun;
    done.state = State::failed;
    try {
        const auto answer = co_await conversation.session.read<Translated>(
            APIRequest("/messages/" + pathSegment(message.messageId) + "/translate", HTTPMethod::post)
                .json({{"target_language", begun.language}}));
        if (!answer.text.trimmed().isEmpty()) {
            done.state = State::shown;
            done.text = answer.text;
        }
    } catch (const std::exception&) {
        // The line below the message has a button to try again.
    }
    const auto& all = entries.value();
    const auto present = all.find(message.messageId);
    if (present == all.end() || present->second.id != begun.id)
        co_return;
    const bool isWanted = isStillSo(message, begun.source);
    edit([&](Entries& all) {
        if (isWanted)
            all[message.messageId] = done;
        else
            all.erase(message.messageId);
    });
    if (isWanted)
        Q_EMIT answered(done.state == State::shown ? done.text : tr("Couldn’t translate"));
}

bool MessageTranslations::isStillSo(const ChatMessage& message, const QString& source) const {
    const auto loaded = conversation.history.loadedMessage(message.messageId);
    return conversation.session.token() && !conversation.accessDenied && loaded && !(*loaded)->recalled() &&
           (*loaded)->content.displayText() == source;
}

void MessageTranslations::hide(const ChatMessage& message) {
    const auto known = of(message);
    edit([&](Entries& all) {
        if (known && known->state == State::shown)
            all[message.messageId].state = State::hidden;
        else
            all.erase(message.messageId);
    });
}

#include "moc_MessageTranslations.cpp"
