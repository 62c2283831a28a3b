#include "ChatStore.h"
#include "EditGroupModel.h"
#include "GroupMembersModel.h"
#include "GroupOwnershipBannerModel.h"
#include "GroupPermissionsModel.h"
#include "Inbox.h"
#include "JoinRequestsModel.h"
#include "Membership.h"
#include "MessageActions.h"
#include "NetworkError.h"
#include "ReportChatModel.h"
#include "SignedInUser.h"
#include "TestPortal.h"

#include <QImage>
#include <QTemporaryDir>

using service::Fault;

namespace {

const QByteArray conversationRoute = "/api/v1/conversations/{id}";

/// Creates a model for a chat like a view does.
template <class Model>
std::unique_ptr<Model> modelOf(Conversation& conversation) {
    auto model = std::make_unique<Model>();
    model->conversation = &conversation;
    model->componentComplete();
    return model;
}

class GroupSheetsTest : public testing::Test {
protected:
    // A group without messages is only visible to its creator.
    GroupSheetsTest() { nora.service.say(theirs, "hana", "Hello"); }
    std::shared_ptr<Conversation> open(const QString& id) {
        auto& store = nora.session().get<ChatStore>();
        await(store.inbox.load({}));
        const auto chat = store.conversation(*store.inbox.row(id));
        await(chat->membership.loadDetails(false));
        return chat;
    }
    service::Chat& record(const QString& id) { return nora.service.world.chats.edit(id); }
    size_t sent(const char* method, const QByteArray& below = {}) {
        return nora.service.server.requests(method, conversationRoute + below).size();
    }

    SignedInUser nora;
    const QString own = nora.service.group("Own", {"nora", "hana", "omar"});
    const QString theirs = nora.service.group("Theirs", {"hana", "nora"});
};

} // namespace

TEST_F(GroupSheetsTest, EditingOnlySendsUnsavedChanges) {
    const auto chat = open(own);
    const auto sheet = modelOf<EditGroupModel>(*chat);
    bool saved = false;
    QObject::connect(sheet.get(), &EditGroupModel::saved, [&] { saved = true; });
    EXPECT_FALSE(sheet->ready);
    sheet->name = " Own ";
    EXPECT_FALSE(sheet->ready || sheet->changed);
    sheet->name = QString(101, 'a');
    EXPECT_FALSE(sheet->ready);
    EXPECT_TRUE(sheet->changed);
    sheet->name = "Crew ";
    sheet->notice = " Tonight ";
    EXPECT_TRUE(sheet->ready);

    nora.service.server.fault("POST", conversationRoute + "/announcement",
                              {.kind = Fault::refused, .status = 500, .times = 1});
    sheet->save();
    EVENTUALLY(!sheet->busy && !sheet->error.value().isEmpty());
    EXPECT_EQ(record(own).title, "Crew");
    EXPECT_FALSE(saved);
    sheet->save();
    EVENTUALLY(saved);
    EXPECT_EQ(sent("PATCH"), 1u);
    EXPECT_EQ(record(own).metadata["announcement_text"], "Tonight");
}

TEST_F(GroupSheetsTest, AGroupGetsAPhoto) {
    TestPortal portal;
    QTemporaryDir folder;
    const auto photo = folder.filePath("photo.png");
    QImage picture(2000, 1000, QImage::Format_RGB32);
    picture.fill(Qt::red);
    picture.save(photo);
    const auto text = folder.filePath("text.png");
    QFile file(text);
    ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write("no picture"));
    file.close();

    const auto chat = open(own);
    const auto sheet = modelOf<EditGroupModel>(*chat);
    portal.choose({QUrl::fromLocalFile(text)});
    sheet->choosePhoto(76);
    EVENTUALLY(sheet->error.value() == "Choose a readable image.");
    EXPECT_FALSE(sheet->ready);
    portal.choose({QUrl::fromLocalFile(photo)});
    sheet->choosePhoto(76);
    EVENTUALLY(sheet->ready && !sheet->busy);
    EXPECT_EQ(sheet->picture.value().value<QImage>().size(), QSize(76, 76));
    sheet->save();
    EVENTUALLY(!sheet->ready && !sheet->busy);
    EXPECT_EQ(sheet->error.value(), "");
    EXPECT_TRUE(record(own).picture);
}

TEST_F(GroupSheetsTest, PermissionsShowTheValuesOfTheService) {
    const auto chat = open(own);
    const auto sheet = modelOf<GroupPermissionsModel>(*chat);
    ASSERT_TRUE(sheet->available);
    sheet->setOnlyAdminsSend(true);
    EXPECT_FALSE(sheet->onlyAdminsSend);
    EVENTUALLY(sheet->onlyAdminsSend && !sheet->changing.running);
    sheet->setOnlyAdminsMentionAll(false);
    EVENTUALLY(!sheet->onlyAdminsMentionAll && !sheet->changing.running);
    EXPECT_EQ(record(own).metadata["members_can_mention_all"], true);
    sheet->setPolicy(1);
    EVENTUALLY(sheet->policy == 1 && !sheet->changing.running);
    EXPECT_FALSE(sheet->canChangeAdding);

    nora.service.server.fault("PATCH", conversationRoute,
                              {.kind = Fault::refused, .status = 500, .times = 1});
    sheet->setOnlyAdminsSend(false);
    EVENTUALLY(!sheet->changing.error.value().isEmpty() && !sheet->changing.running);
    EXPECT_TRUE(sheet->onlyAdminsSend);
    EXPECT_FALSE(modelOf<GroupPermissionsModel>(*open(theirs))->available);
}

TEST_F(GroupSheetsTest, AnAcceptedOfferTransfersTheOwnership) {
    const auto chat = open(theirs);
    const auto banner = modelOf<GroupOwnershipBannerModel>(*chat);
    EXPECT_EQ(banner->text.value(), "");
    const auto offer = [&](const QString& id) {
        record(theirs).metadata["ownership_transfer"] = QJsonObject{
            {"id", id}, {"requested_by", nora.service.id("hana")}, {"new_owner_id", nora.service.id("nora")}};
        await(chat->membership.loadDetails(false));
    };
    offer("first");
    EXPECT_EQ(banner->text.value(), "You’ve been invited to own this group.");
    EXPECT_EQ(banner->answers.value(), (QStringList{"Accept", "Decline"}));
    nora.service.server.fault("POST", conversationRoute + "/ownership-transfer/{transfer}/{answer}",
                              {.kind = Fault::refused, .status = 500, .times = 1});
    banner->answer(0);
    EVENTUALLY(!banner->failure.value().isEmpty() && !banner->busy);
    offer("second");
    EXPECT_EQ(banner->failure.value(), "");
    banner->answer(0);
    EVENTUALLY(banner->text.value().isEmpty() && !banner->busy);
    EXPECT_EQ(chat->membership.details.value()->metadata->ownerId, nora.service.id("nora"));

    // Hana withdraws her offer.
    record(theirs).metadata["owner_id"] = nora.service.id("hana");
    offer("third");
    record(theirs).metadata.remove("ownership_transfer");
    banner->answer(0);
    // Without this message, Nora would think that she owns the group.
    EVENTUALLY(chat->get<MessageActions>().error.value() == "This offer is no longer open.");
    EXPECT_EQ(banner->text.value(), "");

    const auto mine = open(own);
    const auto waiting = modelOf<GroupOwnershipBannerModel>(*mine);
    const auto members = modelOf<GroupMembersModel>(*mine);
    const auto& changes = members->rows.at(1).changes;
    ASSERT_EQ(changes.size(), 3u);
    await(mine->get<ChatChanges>().manage(changes[1].action));
    EXPECT_EQ(waiting->text.value(), "Waiting for Hana to accept ownership.");
    waiting->answer(0);
    EVENTUALLY(waiting->text.value().isEmpty());
}

TEST_F(GroupSheetsTest, TheOwnerIsListedFirst) {
    const auto omar = nora.service.id("omar");
    record(own).metadata["owner_id"] = omar;
    const auto chat = open(own);
    const auto members = modelOf<GroupMembersModel>(*chat);
    EXPECT_EQ(members->rows.at(0).userId, omar);
    EXPECT_EQ(members->rows.at(1).userId, nora.service.id("nora"));
}

TEST_F(GroupSheetsTest, JoinRequestsCanBeReviewed) {
    const auto ask = [&](const QString& name) {
        return nora.service.world.joinRequests
            .add({.id = service::newId(), .chat = own, .account = nora.service.id(name), .note = "Hi"})
            .id;
    };
    ask("ines");
    ask("tomas");
    const auto chat = open(own);
    const auto page = modelOf<JoinRequestsModel>(*chat);
    EVENTUALLY(page->rows.rowCount() == 2);
    const auto row = page->rows.at(page->rows.at(0).name == "Ines" ? 0 : 1);
    page->review(row.requestId, true);
    page->review(row.requestId, true);
    EVENTUALLY(page->rows.rowCount() == 1 && !page->busy);
    EXPECT_TRUE(chat->membership.details.value()->member(nora.service.id("ines")));
    EXPECT_EQ(sent("POST", "/join-requests/{request}/review"), 1u);

    nora.service.server.fault("POST", conversationRoute + "/join-requests/{request}/review",
                              {.kind = Fault::handledThenCut, .times = 1});
    page->review(page->rows.at(0).requestId, false);
    EVENTUALLY(page->rows.rowCount() == 0 && !page->busy);
    EXPECT_EQ(page->failure.value(), "");

    // Another admin has already decided.
    ask("tomas");
    page->load();
    EVENTUALLY(page->rows.rowCount() == 1 && !page->busy);
    for (auto& [id, request] : nora.service.world.joinRequests)
        if (request.status == "pending")
            nora.service.world.joinRequests.edit(id).status = "rejected";
    page->review(page->rows.at(0).requestId, false);
    EVENTUALLY(page->rows.rowCount() == 0 && !page->busy);
    EXPECT_EQ(page->failure.value(), NetworkError(NetworkError::Kind::unavailable).description());

    const auto guest = modelOf<JoinRequestsModel>(*open(theirs));
    EXPECT_FALSE(guest->managed);
    EXPECT_FALSE(guest->busy);
}

TEST_F(GroupSheetsTest, ReportsNeedAReason) {
    const auto chat = open(theirs);
    nora.service.server.fault("GET", "/api/v1/reports/reasons",
                              {.kind = Fault::refused, .status = 500, .times = 1});
    ReportChatModel sheet;
    sheet.conversation = chat.get();
    sheet.report =
        ChatReport::about(chat->chat, *chat->membership.details.value(), chat->accountID()).value();
    sheet.load();
    EVENTUALLY(!sheet.loading.error.value().isEmpty());
    sheet.load();
    EVENTUALLY(!sheet.reasons.value().isEmpty());
    EXPECT_FALSE(sheet.ready);
    sheet.reason = 0;
    sheet.detail = QString(2001, 'a');
    EXPECT_FALSE(sheet.ready);
    sheet.detail = QString();
    sheet.send();
    EVENTUALLY(sheet.sent);
    ASSERT_EQ(nora.service.world.reports.size(), 1u);
    EXPECT_EQ(nora.service.world.reports.begin()->second.target, theirs);
}
