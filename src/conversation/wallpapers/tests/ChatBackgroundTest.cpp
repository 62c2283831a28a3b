#include "ChatBackgroundPickerModel.h"
#include "DefaultBackground.h"
#include "Files.h"
#include "Inbox.h"
#include "Membership.h"
#include "OwnBackground.h"
#include "PictureReader.h"
#include "SignedInUser.h"

#include <QBuffer>
#include <QDir>
#include <gmock/gmock.h>

namespace {

const ChatWallpaper rose{.tint = WallpaperTint::Rose};
const ChatWallpaper slate{.tint = WallpaperTint::Slate};

QByteArray picture(const QSize& size) {
    QImage image(size, QImage::Format_RGB32);
    image.fill(Qt::darkGreen);
    QByteArray content;
    QBuffer buffer(&content);
    image.save(&buffer, "PNG");
    return content;
}

/// Nora has a chat with Hana, one with Omar, and a group.
class ChatBackgroundTest : public testing::Test {
protected:
    ChatBackgroundTest() { await(store.inbox.load({})); }
    std::shared_ptr<Conversation> open(const QString& id) { return store.conversation(*store.inbox.row(id)); }
    static OwnBackground& own(const std::shared_ptr<Conversation>& chat) {
        return chat->get<OwnBackground>();
    }
    DefaultBackground& all() { return nora.session().get<DefaultBackground>(); }
    QDir folder() const { return QFileInfo(ChatBackgroundFile::ofAllChats(account)->path).dir(); }

    SignedInUser nora;
    const QString account = nora.session().account.id;
    const QString hana = nora.service.direct("nora", "hana");
    const QString omar = nora.service.direct("nora", "omar");
    const QString group = nora.service.group("Pottery", {"nora", "hana", "omar"});
    ChatStore& store = nora.session().get<ChatStore>();
};

} // namespace

TEST(ChatWallpaper, CanBeEncodedAndDecoded) {
    for (const auto& wallpaper :
         {ChatWallpaper(), rose, slate, ChatWallpaper{.photo = QByteArray("\xFF\xD8\0x", 4)}})
        EXPECT_EQ(ChatWallpaper::decoded(wallpaper.encoded()), wallpaper);
}

TEST(ChatWallpaper, IgnoresDamagedData) {
    auto unknown = rose.encoded();
    unknown.replace("Rose", "rose");
    auto other = rose.encoded();
    other.replace("tint", "hint");
    auto textForPhoto = rose.encoded();
    textForPhoto.replace("tint", "phot");
    for (const auto& data :
         {QByteArray(), QByteArray("bplist00"), rose.encoded().chopped(9), unknown, other, textForPhoto})
        EXPECT_EQ(ChatWallpaper::decoded(data), ChatWallpaper());
}

TEST(ChatWallpaper, KeepsPhotosSmall) {
    const auto wallpaper = ChatWallpaper::fromPhoto(PictureReader(picture({3000, 1500})));
    EXPECT_EQ(PictureReader(wallpaper.photo).size(), QSize(2048, 1024));
    EXPECT_ANY_THROW(ChatWallpaper::fromPhoto(PictureReader(QByteArray("no picture"))));
}

TEST(ChatBackgroundFile, BelongsToAPersonOrAGroup) {
    const Chat direct{.conversationId = "d1", .type = "direct", .memberIds = QStringList{"nora", "hana"}};
    const auto file = ChatBackgroundFile::ofChat(direct, {}, "nora");
    ASSERT_TRUE(file);
    EXPECT_TRUE(file->path.endsWith("/direct-" + Files::hashedName("hana")));
    auto second = direct;
    second.conversationId = "d2";
    EXPECT_EQ(ChatBackgroundFile::ofChat(second, {}, "nora"), file);
    const Chat group{.conversationId = "g1", .type = "group"};
    EXPECT_TRUE(
        ChatBackgroundFile::ofChat(group, {}, "nora")->path.endsWith("/group-" + Files::hashedName("g1")));

    const auto has = [](Chat chat, const std::function<void(Chat&)>& change,
                        std::optional<ChatDetails> details = {}) {
        change(chat);
        return ChatBackgroundFile::ofChat(chat, details, "nora").has_value();
    };
    EXPECT_FALSE(has(direct, [](Chat& chat) { chat.memberIds = QStringList{"nora"}; }));
    EXPECT_FALSE(has(direct, [](Chat& chat) { chat.memberIds = QStringList{"nora", "hana", "omar"}; }));
    EXPECT_FALSE(has(group, [](Chat& chat) { chat.viaAgentUserId = "scout"; }));
    EXPECT_FALSE(has(group, [](Chat& chat) { chat.purpose = "task"; }));
    EXPECT_FALSE(has(group, [](Chat&) {}, ChatDetails{.id = "another"}));
    // The details of the chat take precedence over its row in the inbox.
    EXPECT_TRUE(has(
        direct, [](Chat& chat) { chat.memberIds = {}; },
        ChatDetails{.id = "d1", .members = {{{.userId = "hana"}, {.userId = "nora"}}}}));
    EXPECT_FALSE(ChatBackgroundFile::ofChat(group, {}, ""));
    EXPECT_FALSE(ChatBackgroundFile::ofAllChats(""));
}

TEST_F(ChatBackgroundTest, ChatsWithoutAWallpaperShowThatOfTheAccount) {
    const auto chat = open(hana);
    all().background.save(rose, *all().file);
    EXPECT_EQ(own(chat).shown(), rose);
    own(chat).background.save(slate, *own(chat).file.value());
    EXPECT_EQ(own(chat).shown(), slate);
    EXPECT_EQ(own(open(omar)).shown(), rose);
    EXPECT_EQ(QFile::permissions(folder().path()) & 0x77, 0);

    // Restart the program.
    nora.restart();
    auto& later = nora.session().get<ChatStore>();
    await(later.inbox.load({}));
    const auto again = later.conversation(*later.inbox.row(hana));
    EVENTUALLY(own(again).shown() == slate);
    own(again).background.save({}, *own(again).file.value());
    EVENTUALLY(own(again).shown() == rose);
    EXPECT_EQ(folder().entryList(QDir::Files), QStringList("all"));

    again->accessDenied = true;
    EXPECT_EQ(own(again).shown(), ChatWallpaper());
}

TEST_F(ChatBackgroundTest, AnOutdatedFileIsNotShown) {
    all().file->write(rose);
    ChatBackground left;
    left.load(all().file);
    left.load(std::nullopt);
    ChatBackground later;
    later.load(all().file);
    EVENTUALLY(later.choice.value() == rose);
    EXPECT_EQ(left.choice.value(), ChatWallpaper());
}

TEST_F(ChatBackgroundTest, ApplyingToAllChatsDeletesTheirOwnWallpapers) {
    all().applyToAllChats(); // no wallpaper has been selected yet
    const auto chat = open(hana);
    const auto pottery = open(group);
    all().background.save(rose, *all().file);
    for (const auto& one : {chat, pottery})
        own(one).background.save(slate, *own(one).file.value());
    all().applyToAllChats();
    EXPECT_EQ(own(chat).shown(), rose);
    EXPECT_EQ(own(pottery).shown(), rose);
    EXPECT_EQ(folder().entryList(QDir::Files), QStringList("all"));
}

TEST_F(ChatBackgroundTest, AWallpaperThatCouldNotBeDeletedIsStillShown) {
    const auto chat = open(hana);
    const auto pottery = open(group);
    for (const auto& one : {chat, pottery})
        own(one).background.save(slate, *own(one).file.value());
    // The first file has already been deleted when the second one fails.
    QFile::remove(own(chat).file.value()->path);
    Q_EMIT all().overridesRemoved(false);
    EVENTUALLY(own(pottery).shown() == slate && own(pottery).background.loaded.value());
    EVENTUALLY(own(chat).shown() == ChatWallpaper() && own(chat).background.loaded.value());
}

TEST_F(ChatBackgroundTest, ThePickerChoosesForOneChatOrForAll) {
    const auto chat = open(hana);
    ChatBackgroundPickerModel picker;
    picker.store = &store;
    EXPECT_EQ(picker.chosen.value(), -1);
    EXPECT_EQ(ChatBackgroundPickerModel::tints().size(), 12);
    picker.chooseTint(WallpaperTint::Rose);
    EXPECT_EQ(own(chat).shown(), rose);

    ChatBackgroundPickerModel ownPicker;
    ownPicker.store = &store;
    ownPicker.conversation = chat.get();
    EXPECT_EQ(ownPicker.chosen.value(), -1);
    ownPicker.chooseTint(WallpaperTint::Slate);
    EXPECT_EQ(ownPicker.chosen.value(), WallpaperTint::Slate);
    EXPECT_EQ(picker.chosen.value(), WallpaperTint::Rose);
    EXPECT_EQ(own(chat).shown(), slate);

    // The folder can't be created, because there is a file with the same name.
    Files::remove(folder().path());
    Files::write(folder().path(), "");
    ownPicker.chooseTint(WallpaperTint::Rose);
    EXPECT_TRUE(ownPicker.failed);
    EXPECT_EQ(own(chat).shown(), slate);
    Files::remove(folder().path());
    ownPicker.chooseTint(-1);
    EXPECT_FALSE(ownPicker.failed);
    EXPECT_EQ(own(chat).shown(), rose);

    chat->accessDenied = true;
    EXPECT_FALSE(ownPicker.available);
}
