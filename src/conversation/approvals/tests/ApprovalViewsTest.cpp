#include "AgentActs.h"
#include "ApprovalRowsModel.h"
#include "Approvals.h"
#include "ChatDestination.h"
#include "ChatStore.h"
#include "DecisionTarget.h"
#include "Inbox.h"
#include "InboxFocus.h"
#include "NetworkError.h"
#include "SettledApprovals.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QTest>

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

struct ApprovalViewsTest : SignedInUser, ViewTest {
    ApprovalViewsTest()
        : SignedInUser("nora") {}

    /// Sends a request for approval, and returns the id of its message.
    QString ask(const QString& title) {
        return service.agents
            .ask(*service.world.chats.find(chat), {.author = scout.id,
                                                   .content = service::approval(scout, title, "Shall I?"),
                                                   .role = "assistant"})
            .id;
    }
    void showView(const QString& view) {
        show(uR"(
            Item {
                required property ChatStore store
                required property string agent
                width: 600; height: 600
                Component.onCompleted: Theme.reducedMotion = true
                %1
            })"_s.arg(view),
             {{u"store"_s, QVariant::fromValue(&store)}, {u"agent"_s, scout.id}});
    }
    void press(const QString& name) {
        EVENTUALLY(named(name));
        click(named(name));
    }
    /// Changes the revision, like an event from the service.
    void change() {
        auto& approvals = session().get<Approvals>();
        approvals.revision = approvals.revision + 1;
    }

    const service::Account& scout = service.agent("scout", "nora");
    const QString chat = service.direct("nora", "scout");
    ChatStore& store = session().get<ChatStore>();
};

const auto inbox = u"ChatInboxView { width: 300; height: 600; chats: store }"_s;
const auto page = u"VynApprovals { width: 330; height: 600; store: parent.store; agent: parent.agent }"_s;

} // namespace

TEST_F(ApprovalViewsTest, TheInboxListsPendingApprovals) {
    await(store.inbox.load({}));
    store.read_focus()->choose(InboxFilter::approvals);
    showView(inbox);
    EVENTUALLY(named("No pending approvals"));
    ask("Book two seats?");
    store.read_focus()->revision = 2;
    press(u"scout"_s);
    EVENTUALLY(named("Allow"));
    EXPECT_FALSE(named("No pending approvals"));

    press(u"Allow"_s);
    EVENTUALLY(named("Confirm your decision"));
    ViewTest::press(Qt::Key_Return);
    // The sheet closes because nothing is left to answer.
    EVENTUALLY(!named("Close"));
    EVENTUALLY(named("No pending approvals"));
    EXPECT_TRUE(await(ApprovalRecord::pending(session())).empty());
}

TEST_F(ApprovalViewsTest, ThePageOfAnAgentListsPendingAndPastApprovals) {
    const auto asked = ask("Book two seats?");
    showView(page);
    press(u"Book two seats?"_s);
    press(u"Show in Chat"_s);
    const auto place = session().get<ChatDestination>().place.value();
    EXPECT_EQ(place, (ChatDestination::Place{chat, asked}));

    service.chats.change(*service.world.messages.find(asked),
                         [](service::Message& message) { message.content["status"] = "cancelled"; });
    press(u"History"_s);
    EVENTUALLY(named("Book two seats?"));
    EXPECT_EQ(named("Book two seats?")->property("text"), "Book two seats?");
    press(u"Pending"_s);
    EVENTUALLY(named("No pending approvals"));
}

TEST_F(ApprovalViewsTest, AFailedLoadCanBeRetried) {
    ask("Book two seats?");
    const QByteArray route = "/api/v1/users/me/agents/{agent}/asks";
    service.server.fault("GET", route, {.kind = service::Fault::refused, .status = 503});
    showView(page);
    EVENTUALLY(named("Retry"));
    service.server.removeFault("GET", route);
    press(u"Retry"_s);
    EVENTUALLY(named("Book two seats?"));
}

TEST_F(ApprovalViewsTest, AReloadKeepsOlderRows) {
    for (int number = 0; number < 110; ++number)
        ask(QString::number(number));
    ApprovalRowsModel list;
    list.store = &store;
    list.agent = scout.id;
    list.componentComplete();
    EVENTUALLY(list.rows.count == 100);
    list.load(true);
    // The older rows are also loaded if a change interrupts the request.
    change();
    EVENTUALLY(list.rows.count == 110);
    EVENTUALLY(!list.loading);
    ask(u"One more"_s);
    change();
    EXPECT_FALSE(list.loading);
    EVENTUALLY(list.rows.count == 111);
}

TEST_F(ApprovalViewsTest, ReloadsOnceForSeveralChanges) {
    const QByteArray route = "/api/v1/users/me/agents/{agent}/asks";
    ApprovalRowsModel list;
    list.store = &store;
    list.agent = scout.id;
    list.componentComplete();
    EVENTUALLY(!list.loading);
    service.server.fault("GET", route, {.kind = service::Fault::delayed, .span = 100ms});
    ask("Book two seats?");
    for (int number = 0; number < 10; ++number) {
        change();
        QTest::qWait(5);
    }
    EVENTUALLY(list.rows.count == 1);
    EXPECT_LE(service.server.requests("GET", route).size(), 3u);
}

TEST_F(ApprovalViewsTest, AnAnsweredApprovalIsNotShownAsPending) {
    const auto asked = ask("Book two seats?");
    ApprovalRowsModel list;
    list.store = &store;
    list.agent = scout.id;
    list.componentComplete();
    auto& focus = *store.read_focus();
    focus.choose(InboxFilter::approvals);
    await(focus.reload());
    EVENTUALLY(list.rows.count == 1 && focus.approvals.count == 1);

    session().get<SettledApprovals>().add(asked);
    EXPECT_EQ(list.rows.count, 0);
    EXPECT_EQ(focus.approvals.count, 0);
    // The response to an earlier request still contains it.
    await(focus.reload());
    EXPECT_EQ(focus.approvals.count, 0);
}

TEST_F(ApprovalViewsTest, ChangedApprovalsCannotBeAnswered) {
    ask("Book two seats?");
    const auto record = await(ApprovalRecord::pending(session())).front();
    const auto target = DecisionTarget::of(record, session());
    ASSERT_TRUE(target);
    EXPECT_TRUE(target->current());
    showView(page);
    press(u"Book two seats?"_s);
    EVENTUALLY(named("Close"));
    change();
    EVENTUALLY(!named("Close"));
    EXPECT_FALSE(target->current());
    EXPECT_THROW(await(target->submit(DecisionReply{.choice = "approve"})), NetworkError);
    EXPECT_TRUE(service.server.requests("POST", "/api/v1/messages/{message}/ask/answer").empty());

    auto foreign = record;
    foreign.agentUserId = "another agent";
    EXPECT_FALSE(DecisionTarget::of(foreign, session()));
}
