#include "MessageTranslations.h"

#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "SignedInUser.h"

using service::Fault;
using State = MessageTranslations::State;

namespace {

const QByteArray route = "/api/v1/messages/{message}/translate";

class MessageTranslationsTest : public testing::Test {
protected:
    MessageTranslationsTest() {
        await(store.inbox.load({}));
        chat = store.conversation(*store.inbox.row(id));
        await(chat->historySync.load({}));
        translations = &chat->get<MessageTranslations>();
        answer("Hello");
    }
    void answer(const char* text) {
        nora.service.server.fault(
            "POST", route,
            {.kind = Fault::refused, .status = 200, .body = QByteArray(R"({"text":")") + text + R"("})"});
    }
    ChatMessage message() const { return **chat->history.loadedMessage(hello); }
    std::optional<State> state() const {
        const auto known = translations->of(message());
        return known ? std::optional(known->state) : std::nullopt;
    }
    size_t requests() { return nora.service.server.requests("POST", route).size(); }

    SignedInUser nora;
    const QString id = nora.service.direct("nora", "hana");
    const QString hello = nora.service.say(id, "hana", "Olá");
    ChatStore& store = nora.session().get<ChatStore>();
    std::shared_ptr<Conversation> chat;
    MessageTranslations* translations = nullptr;
};

} // namespace

TEST_F(MessageTranslationsTest, OnlyTranslatesAgainWhenTheTextHasChanged) {
    translations->translate(message(), "en");
    translations->translate(message(), "en");
    EXPECT_EQ(state(), State::loading);
    EVENTUALLY(state() == State::shown);
    EXPECT_EQ(translations->of(message())->text, "Hello");
    translations->hide(message());
    EXPECT_EQ(state(), State::hidden);
    translations->translate(message(), "en");
    EXPECT_EQ(state(), State::shown);
    EXPECT_EQ(requests(), 1u);

    auto edited = message();
    edited.content.parts.front().text = "Adeus";
    chat->history.replace(edited);
    EXPECT_EQ(state(), std::nullopt);
    translations->translate(message(), "en");
    EVENTUALLY(state() == State::shown);
    EXPECT_EQ(requests(), 2u);
    chat->reset(Conversation::Reset::cleared);
    EXPECT_FALSE(translations->of(edited));
}

TEST_F(MessageTranslationsTest, RejectsBlankTextsAndIgnoresOutdatedResponses) {
    answer("  ");
    translations->translate(message(), "en");
    EVENTUALLY(state() == State::failed);
    answer("Hello");
    translations->translate(message(), "en");
    translations->hide(message());
    EXPECT_EQ(state(), std::nullopt);
    EVENTUALLY(requests() == 2);
    // The request for another language replaces the first one.
    translations->translate(message(), "de");
    translations->translate(message(), "fr");
    EVENTUALLY(state() == State::shown);
    EXPECT_EQ(translations->of(message())->language, "fr");
}
