#include "VynPhone.h"
#include "FailureNotices.h"
#include "SignedInUser.h"

#include <gtest/gtest.h>

using service::Fault;
using Action = VynPhone::Action;

namespace {

const QByteArray phoneRoute = "/api/v1/users/me/agents/{agent}/phone";

/// Nora has ten credits and an agent without a number.
class VynPhoneTest : public SignedInUser, public testing::Test {
protected:
    VynPhoneTest() {
        service.agent("Atlas", "nora");
        service.world.credits.add(
            {.id = service::newId(), .account = service.id("nora"), .type = "grant", .amount = 1000});
        service.world.signInMethods.add({.id = service.id("nora"), .phone = "+14155550100"});
        phone = makeSharedDeletedLater<VynPhone>(session(), await(ManagedVyn::load(session())).at(0));
        phone->page = &page;
        phone->load();
        settle();
    }

    void settle() { EVENTUALLY(!phone->busy); }
    void search(const QString& code) {
        phone->type(code);
        phone->search();
        settle();
    }
    /// Returns the action that buys the first number that was found.
    Action purchase() const {
        return {.kind = Action::Kind::buy,
                .number = phone->choices.value()->numbers.at(0).phoneNumber,
                .price = phone->choices.value()->price};
    }
    void confirm(const Action& action) {
        phone->confirm(action);
        settle();
    }
    void buy() {
        search("212");
        confirm(purchase());
    }
    qint64 spent() const {
        qint64 spent = 0;
        for (const auto& [id, entry] : service.world.credits)
            spent -= std::min(entry.amount, qint64(0));
        return spent;
    }
    const VynPhoneStatus::Line& line() const { return *phone->status.value()->line; }

    const QObject page;
    std::shared_ptr<VynPhone> phone;
};

} // namespace

TEST_F(VynPhoneTest, FindsNumbersOfAnAreaCode) {
    EXPECT_EQ(phone->areaCode, "415");
    for (const auto* code : {"41", "4155", "41a"}) {
        phone->type(code);
        EXPECT_FALSE(phone->validCode) << code;
    }
    phone->type("４１５");
    EXPECT_EQ(phone->areaCode, "415");
    search("212");
    EXPECT_EQ(phone->choices.value()->numbers.size(), 4u);
    EXPECT_EQ(phone->choices.value()->numbers[0].place(), "New York, NY");
    // Another area code is entered during the search, so the results are ignored.
    service.server.fault("GET", phoneRoute + "/available", {.kind = Fault::held});
    phone->search();
    runReadyTasks();
    phone->type("312");
    service.server.removeFault("GET", phoneRoute + "/available");
    settle();
    EXPECT_FALSE(phone->choices.value());
    EXPECT_EQ(phone->error, "");
}

TEST_F(VynPhoneTest, BuysANumberOnlyOnceAndAtTheConfirmedPrice) {
    search("212");
    auto dearer = purchase();
    dearer.price.monthlyPriceAtoms = 400;
    confirm(dearer);
    EXPECT_EQ(phone->error, "The number or price changed. Check again.");
    EXPECT_EQ(spent(), 0);

    search("212");
    service.server.fault("POST", phoneRoute, {.kind = Fault::truncated, .times = 1});
    const auto wanted = purchase();
    confirm(wanted);
    EXPECT_EQ(phone->error, "Couldn’t confirm the result. Check the current status.");
    EXPECT_EQ(line().phoneNumber, wanted.number) << "the page shows the state of the service after the error";
    confirm(wanted);
    EXPECT_EQ(spent(), 500);
}

TEST_F(VynPhoneTest, CallsTheOwnerOnlyAtTheConfirmedPrice) {
    buy();
    const Action call{.kind = Action::Kind::call, .line = line(), .ownerPhone = "+14155550100"};
    service.world.phoneLines.edit(service.agent("Atlas", "nora").id).minutesLeft = 3;
    confirm(call);
    EXPECT_EQ(phone->error, "Minutes or rates changed. Review the updated call cost.");
    EXPECT_EQ(line().includedMinutesRemaining, 3);
    EXPECT_TRUE(service.server.requests("POST", phoneRoute + "/call").empty());
    confirm({.kind = Action::Kind::call, .line = line(), .ownerPhone = "+14155550100"});
    EXPECT_TRUE(phone->callRequested);
    EXPECT_EQ(phone->error, "");
    service.server.fault("DELETE", phoneRoute, {.kind = Fault::handledThenCut, .times = 1});
    confirm({.kind = Action::Kind::release, .line = line()});
    EXPECT_FALSE(phone->callRequested) << "otherwise, the next number couldn't be used for a call";
}

TEST_F(VynPhoneTest, ShowsANoticeIfACallFailsAfterThePageHasClosed) {
    buy();
    const Action call{.kind = Action::Kind::call, .line = line(), .ownerPhone = "+14155550100"};
    service.world.phoneLines.edit(service.agent("Atlas", "nora").id).minutesLeft = 3;
    phone->page = nullptr;
    confirm(call);
    EVENTUALLY(FailureNotices::shared().text ==
               "Atlas: Minutes or rates changed. Review the updated call cost.");
    FailureNotices::shared().dismiss();
}

TEST_F(VynPhoneTest, ReleasesOnlyTheConfirmedLine) {
    buy();
    Action release{.kind = Action::Kind::release, .line = line()};
    release.line.id = service::newId();
    confirm(release);
    EXPECT_TRUE(phone->status.value()->line);
    confirm({.kind = Action::Kind::release, .line = line()});
    EXPECT_FALSE(phone->status.value()->line);
    EXPECT_EQ(phone->error, "");
}
