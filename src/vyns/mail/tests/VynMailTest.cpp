#include "VynMail.h"
#include "FailureNotices.h"
#include "SignedInUser.h"

#include <gmock/gmock.h>

using service::Fault;

namespace {

const QByteArray mailRoute = "/api/v1/users/me/agents/{agent}/mail";

/// Atlas is Nora's agent, and has no mailbox yet.
class VynMailTest : public SignedInUser, public testing::Test {
protected:
    VynMailTest() { service.agent("Atlas", "nora"); }

    void open() {
        const auto vyns = await(ManagedVyn::load(session()));
        mail = makeSharedDeletedLater<VynMail>(session(), vyns.at(0));
        mail->refresh();
        settle();
    }
    void settle() {
        runReadyTasks();
        EVENTUALLY(!mail->busy);
    }
    QString add(int secondsAgo, const QString& subject = "Hi") {
        const auto atlas = service.agent("Atlas", "nora").id;
        return service.world.mails
            .add({.id = service::newId(),
                  .agent = atlas,
                  .folder = "inbox",
                  .address = "ines@example.com",
                  .to = {"atlas@vyn.example"},
                  .subject = subject,
                  .text = "Hello",
                  .created = service.world.stamp(-std::chrono::seconds(secondsAgo))})
            .id;
    }
    void giveMailbox() {
        service.world.mailboxes.add(
            {.id = service.agent("Atlas", "nora").id, .address = "atlas@vyn.example"});
    }

    std::shared_ptr<VynMail> mail;
};

} // namespace

TEST_F(VynMailTest, TurnsMailOnOnceTheAddressIsAvailable) {
    service.world.mailboxes.add({.id = service.agent("Scout", "maya").id, .address = "atlas@vyn.example"});
    open();
    EXPECT_TRUE(mail->known && !mail->issued);
    EXPECT_EQ(mail->address, "atlas@vyn.example");
    mail->setEnabled(true);
    settle();
    EXPECT_EQ(mail->setupIssue, "That address is taken. Choose another username in Profile.");
    EXPECT_EQ(mail->error, "");
    mail->setEnabled(true);
    settle();
    EXPECT_EQ(service.server.requests("PUT", mailRoute).size(), 1u)
        << "the second request isn't sent, because it would be refused, too";

    service.world.mailboxes.remove(service.agent("Scout", "maya").id);
    mail->refresh();
    settle();
    // The response is lost, so the request is repeated.
    service.server.fault("PUT", mailRoute, {.kind = Fault::truncated, .times = 1});
    mail->setEnabled(true);
    settle();
    EXPECT_NE(mail->error, "");
    mail->retry();
    settle();
    EXPECT_TRUE(mail->enabled && mail->issued && mail->inbox.loaded);
}

TEST_F(VynMailTest, ShowsANoticeIfTurningOnFailsAfterLeavingThePage) {
    for (const bool isShown : {true, false}) {
        open();
        service.server.fault("PUT", mailRoute, {.kind = Fault::refused, .status = 503, .times = 1});
        mail->setEnabled(true);
        runReadyTasks();
        if (!isShown)
            mail->leavePage();
        settle();
        EVENTUALLY(isShown || FailureNotices::shared().current != 0);
        EXPECT_EQ(FailureNotices::shared().current != 0, !isShown);
    }
    EXPECT_TRUE(FailureNotices::shared().text.value().contains("Atlas"));
    FailureNotices::shared().dismiss();
}

TEST_F(VynMailTest, ReadsOlderPagesWithoutRepeatsOrGaps) {
    giveMailbox();
    for (int count = 0; count < 120; ++count)
        add(count / 3);
    open();
    EXPECT_EQ(mail->inbox.rows.rowCount(), 50);
    // A new message arrives before the next page is loaded.
    add(0, "New");
    for (const int known : {99, 120}) {
        EXPECT_TRUE(mail->inbox.more);
        mail->loadOlder();
        settle();
        EXPECT_GE(mail->inbox.rows.rowCount(), known - 2);
    }
    while (mail->inbox.more) {
        mail->loadOlder();
        settle();
    }
    EXPECT_EQ(mail->inbox.rows.rowCount(), 120);
}

TEST_F(VynMailTest, ReachesMessagesThatAreOlderThanAFullPageWithTheSameTime) {
    giveMailbox();
    const auto time = service.world.stamp();
    for (int count = 0; count < VynMail::pageSize; ++count)
        service.world.mails.edit(add(0)).created = time;
    for (int count = 1; count <= 60; ++count)
        add(count);
    open();
    for (const int known : {100, 110}) {
        ASSERT_TRUE(mail->inbox.more);
        mail->loadOlder();
        settle();
        EXPECT_EQ(mail->inbox.rows.rowCount(), known);
    }
    EXPECT_FALSE(mail->inbox.more);
}

TEST_F(VynMailTest, IgnoresTheResultsOfEarlierActions) {
    giveMailbox();
    const auto id = add(60);
    open();
    service.server.fault("GET", mailRoute + "/messages/{mail}", {.kind = Fault::held});
    mail->read(id);
    runReadyTasks();
    mail->leavePage();
    service.server.removeFault("GET", mailRoute + "/messages/{mail}");
    mail->select(&mail->sent);
    settle();
    EXPECT_TRUE(mail->sent.loaded && mail->inbox.loaded);
    EXPECT_EQ(mail->message.value().id, "");
    mail->select(&mail->inbox);
    mail->read(id);
    settle();
    EXPECT_EQ(mail->message.value().body(), "Hello");
}

TEST_F(VynMailTest, ShowsDatesInsteadOfTimesAfterMidnight) {
    ManualClock clock;
    clock.setDateTime(service.world.now());
    giveMailbox();
    add(0);
    open();
    const auto time = mail->inbox.rows.at(0).time;
    clock.advance(24h);
    runReadyTasks();
    EXPECT_NE(mail->inbox.rows.at(0).time, time);
}

TEST_F(VynMailTest, DiscardsAnOutdatedMailbox) {
    giveMailbox();
    const auto id = add(60);
    open();
    service.world.mails.remove(id);
    mail->read(id);
    settle();
    EXPECT_NE(mail->error, "");
    EXPECT_FALSE(mail->known || mail->inbox.loaded);
    mail->retry();
    settle();
    EXPECT_TRUE(mail->inbox.loaded);
    // A different address means a different mailbox.
    service.world.mailboxes.edit(service.agent("Atlas", "nora").id).address = "other@vyn.example";
    mail->refresh();
    settle();
    EXPECT_FALSE(mail->known || mail->inbox.loaded);
    mail->retry();
    settle();
    EXPECT_EQ(mail->address, "other@vyn.example");
}
