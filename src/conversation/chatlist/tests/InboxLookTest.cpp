#include "ChatDraft.h"
#include "ChatStore.h"
#include "Inbox.h"
#include "Outbox.h"
#include "SampleWorld.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

/// The sample chats of Elis, with the current time.
struct ElisAtHome {
    SignedInUser elis{"elis", service::populate};
    ChatStore* store = &elis.session().get<ChatStore>();
};

} // namespace

/// Takes pictures of the list in both themes.
class InboxLookTest : public ElisAtHome, public ViewTest, public testing::WithParamInterface<const char*> {
protected:
    Chat chatWith(const QString& title) const {
        return *std::ranges::find(store->inbox.chats.value(), title, &Chat::title);
    }
};

TEST_P(InboxLookTest, ShowsTheSampleChats) {
    store->attachWindow();
    EVENTUALLY(store->inbox.loaded.value());
    store->select(chatWith(u"Maya Lindqvist"_s));
    {
        Conversation tomas(chatWith(u"Tomás Rey"_s), store->session);
        tomas.draft.setSaved({.text = u"Looks good! One small thing about the first page"_s});
        Conversation oskar(chatWith(u"Oskar Holm"_s), store->session);
        oskar.outbox.set({{.draft = {.text = u"lost"_s}, .error = u"No."_s}});
    }
    store->select(chatWith(u"Launch week"_s));
    store->inbox.marks.mark(chatWith(u"Hana Kato"_s).conversationId, true);

    show(uR"(
        Rectangle {
            required property ChatStore chats
            width: 280; height: 720
            color: Theme.sidebar
            Component.onCompleted: { Theme.mode = %1; Theme.reducedMotion = true }
            ChatInboxView { y: 52; width: parent.width; height: parent.height - y; chats: parent.chats }
        })"_s.arg(GetParam() == "dark"_ba ? u"Theme.Dark"_s : u"Theme.Light"_s),
         {{u"chats"_s, QVariant::fromValue(store)}});
    const auto maya = chatWith(u"Maya Lindqvist"_s).conversationId;
    EVENTUALLY(!elis.service.server.requests("GET", "/api/v1/conversations/{id}").empty());
    waitUntil([n = 0]() mutable { return ++n > 60; });
    elis.service.hub.notifyChat(*elis.service.world.chats.find(maya), "typing.started",
                                {{"user_id", elis.service.id("maya")}}, elis.service.id("maya"), true);
    waitUntil([n = 0]() mutable { return ++n > 30; });
    EXPECT_FALSE(picture().isNull());
    save(u"inbox-%1"_s.arg(GetParam()));
}

INSTANTIATE_TEST_SUITE_P(Themes, InboxLookTest, testing::Values("light", "dark"));
