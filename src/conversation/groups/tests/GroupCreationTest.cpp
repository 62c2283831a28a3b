#include "GroupCreation.h"
#include "ChatStore.h"
#include "Files.h"
#include "Inbox.h"
#include "NetworkError.h"
#include "SentInvitations.h"
#include "SignedInUser.h"

#include <QDir>
#include <QFileInfo>
#include <QJsonDocument>

using service::Fault;

namespace {

const QByteArray route = "/api/v1/conversations";

void makeContacts(Service& service) {
    for (const auto* name : {"hana", "omar"})
        service.contacts.connect(service.id("nora"), service.id(name));
}

class GroupCreationTest : public testing::Test {
protected:
    ~GroupCreationTest() override { Files::remove(folder); }

    GroupCreation& creation() { return nora.session().get<GroupCreation>(); }
    GroupCreation::Request request() {
        return {.id = QUuid::createUuid(),
                .members = {nora.service.id("hana"), nora.service.id("omar")},
                .title = "Crew",
                .names = {"Hana", "Omar"}};
    }
    void fail(Fault::Kind kind, int status = 500) {
        nora.service.server.fault("POST", route, {.kind = kind, .status = status, .times = 1});
    }
    /// The bodies of all requests that the service has received.
    std::vector<QJsonObject> sent() {
        std::vector<QJsonObject> bodies;
        for (const auto& request : nora.service.server.requests("POST", route))
            bodies.push_back(QJsonDocument::fromJson(request.body).object());
        return bodies;
    }
    size_t groups() {
        return std::ranges::count_if(nora.service.world.chats,
                                     [](const auto& entry) { return entry.second.isGroup(); });
    }

    const QString folder = Files::applicationSupport() + "/" + bundleIdentifier + "/GroupCreation";
    SignedInUser nora{"nora", makeContacts};
};

} // namespace

TEST_F(GroupCreationTest, ALostResponseDoesNotCreateASecondGroup) {
    const auto wanted = request();
    fail(Fault::handledThenCut);
    // The client may repeat the request automatically.
    nora.service.server.fault("POST", route, {.kind = Fault::handledThenCut});
    EXPECT_THROW(await(creation().submit(wanted, false)), std::exception);
    nora.service.server.removeFault("POST", route);
    EXPECT_EQ(groups(), 1u);
    EXPECT_EQ(QDir(folder).entryList(QDir::Files), QStringList(Files::hashedName(nora.session().account.id)));
    EXPECT_FALSE(QFileInfo(folder).permissions() & (QFile::ReadGroup | QFile::ReadOther));

    nora.restart();
    ASSERT_EQ(creation().pending.value(), GroupCreation::Pending{wanted});
    EXPECT_THROW(await(creation().create(request(), false)), NetworkError);
    auto other = wanted;
    other.title = "Team";
    EXPECT_THROW(await(creation().create(other, true)), NetworkError);

    await(creation().create(wanted, true));
    EXPECT_EQ(groups(), 1u);
    EXPECT_FALSE(creation().pending.value());
    EXPECT_TRUE(QDir(folder).isEmpty());
    const auto& store = nora.session().get<ChatStore>();
    ASSERT_TRUE(store.active.value());
    EXPECT_EQ(store.active->chat.value().title, "Crew");
    EXPECT_EQ(sent().front(), sent().back());
    EXPECT_EQ(sent().back()["request_id"].toString(), wanted.id.toString(QUuid::WithoutBraces).toUpper());
}

TEST_F(GroupCreationTest, OnlyDeletesPermanentlyRejectedRequests) {
    const auto refused = [&](int status) {
        const auto wanted = request();
        fail(Fault::refused, status);
        EXPECT_THROW(await(creation().submit(wanted, false)), std::exception);
        const bool stays = creation().pending.value().has_value();
        if (stays)
            creation().discard({wanted});
        return !stays;
    };
    EXPECT_TRUE(refused(403));
    EXPECT_TRUE(refused(404));
    EXPECT_FALSE(refused(408));
    EXPECT_FALSE(refused(429));
    EXPECT_FALSE(refused(503));

    const auto wanted = request();
    fail(Fault::refused, 503);
    EXPECT_THROW(await(creation().submit(wanted, false)), std::exception);
    fail(Fault::refused, 409);
    EXPECT_THROW(await(creation().submit(wanted, true)), std::exception);
    EXPECT_TRUE(creation().pending.value());
    fail(Fault::refused, 404);
    EXPECT_THROW(await(creation().submit(wanted, true)), std::exception);
    EXPECT_FALSE(creation().pending.value());
}

TEST_F(GroupCreationTest, DoesNotSendInvalidMembers) {
    auto wanted = request();
    for (const auto& members : {QStringList{wanted.members[0]},
                                {wanted.members[0], wanted.members[0]},
                                {wanted.members[0], nora.session().account.id}}) {
        wanted.members = members;
        EXPECT_THROW(await(creation().submit(wanted, false)), NetworkError);
    }
    EXPECT_TRUE(sent().empty());
    EXPECT_FALSE(QDir(folder).exists());
}

TEST_F(GroupCreationTest, ADamagedRequestCanBeDiscarded) {
    Files::makeFolder(folder);
    Files::write(folder + "/" + Files::hashedName(nora.session().account.id), R"({"id": "1"})");
    creation().reload();
    ASSERT_EQ(creation().pending.value(), GroupCreation::Pending());
    EXPECT_THROW(await(creation().submit(request(), false)), NetworkError);
    EXPECT_THROW(creation().discard({request()}), NetworkError);
    creation().discard({});
    EXPECT_FALSE(creation().pending.value());
    EXPECT_TRUE(QDir(folder).isEmpty());
}

TEST_F(GroupCreationTest, ReportsPeopleWhoAreOnlyInvited) {
    auto wanted = request();
    wanted.members += nora.service.id("ines");
    await(creation().create(wanted, false));
    EXPECT_EQ(nora.session().get<ChatStore>().active->get<SentInvitations>().count, 1);
}

TEST_F(GroupCreationTest, OpensInTheWindowFromWhichItWasCreated) {
    auto& store = nora.session().get<ChatStore>();
    store.frontConversation = "chat";
    nora.service.server.fault("POST", route, {.kind = Fault::held});
    TaskScope scope;
    scope.start(creation().create(request(), false));
    EVENTUALLY(sent().size() == 1);
    // The person switches to the main window.
    store.frontConversation = QString();
    nora.service.server.removeFault("POST", route);
    EVENTUALLY(store.windows.value().size() == 1);
    EXPECT_FALSE(store.active.value());
}
