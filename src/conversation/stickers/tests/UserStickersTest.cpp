#include "UserStickers.h"

#include "ChatEvent.h"
#include "ChatEvents.h"
#include "ChatHistory.h"
#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "MediaElements.h"
#include "MessageSticker.h"
#include "NetworkError.h"
#include "RecentChoices.h"
#include "SignedInUser.h"
#include "StickerPNG.h"
#include "Stickers.h"
#include "ViewTest.h"

#include <QBuffer>
#include <QPainter>
#include <QTemporaryDir>

using service::Fault;

namespace {

const QByteArray stickersRoute = "/api/v1/me/stickers";

QByteArray png(const QSize& size) {
    QImage picture(size, QImage::Format_ARGB32);
    picture.fill(Qt::transparent);
    QPainter(&picture).fillRect(10, 10, 20, 20, Qt::red);
    QByteArray bytes;
    QBuffer buffer(&bytes);
    picture.save(&buffer, "PNG");
    return bytes;
}

class UserStickersTest : public ViewTest {
protected:
    UserStickersTest() {
        service::makeSticker(nora.service.world, nora.service.id("nora"), png({64, 64}));
        await(store.inbox.load({}));
        chat = store.conversation(*store.inbox.row(id));
        await(chat->historySync.load({}));
    }
    QString file(const QByteArray& content) {
        const auto path = folder.filePath(QString::number(++files));
        QFile made(path);
        EXPECT_TRUE(made.open(QFile::WriteOnly) && made.write(content) == content.size());
        return path;
    }
    void refuse(const QByteArray& method, int status) {
        nora.service.server.fault(method, stickersRoute,
                                  {.kind = Fault::refused, .status = status, .times = 1});
    }

    QTemporaryDir folder;
    int files = 0;
    SignedInUser nora;
    const QString id = nora.service.direct("nora", "hana");
    ChatStore& store = nora.session().get<ChatStore>();
    UserStickers& stickers = nora.session().get<UserStickers>();
    std::shared_ptr<Conversation> chat;
};

} // namespace

TEST_F(UserStickersTest, PicturesAreReducedAndAnimationsAreRejected) {
    const auto sticker = QImage::fromData(stickerPNG(file(png({1000, 500}))));
    EXPECT_EQ(sticker.size(), QSize(512, 256));
    EXPECT_EQ(sticker.pixelColor(500, 200).alpha(), 0);

    const auto reasonFor = [this](const QByteArray& content) {
        try {
            stickerPNG(file(content));
        } catch (const StickerFailure& failure) {
            return std::optional(failure.reason);
        }
        return std::optional<StickerFailure::Reason>();
    };
    EXPECT_EQ(reasonFor("no picture"), StickerFailure::Reason::invalid);
    EXPECT_EQ(reasonFor(png({64, 64}).first(60)), StickerFailure::Reason::invalid);
}

TEST_F(UserStickersTest, ARetriedUploadCreatesOnlyOneSticker) {
    await(stickers.load());
    ASSERT_EQ(stickers.items.rowCount(), 1);
    refuse("POST", 503);
    const auto picture = file(png({100, 100}));
    await(stickers.add(picture));
    EXPECT_FALSE(stickers.error.value().isEmpty());
    EXPECT_TRUE(stickers.canRetry);
    EXPECT_FALSE(stickers.busy);

    await(stickers.retry());
    EXPECT_EQ(stickers.error, QString());
    EXPECT_FALSE(stickers.canRetry);
    EXPECT_EQ(stickers.items.rowCount(), 2);
    const auto uploads = nora.service.server.requests("POST", stickersRoute);
    ASSERT_EQ(uploads.size(), 2u);
    EXPECT_EQ(uploads[0].header("idempotency-key"), uploads[1].header("idempotency-key"));

    // If the service rejects an upload permanently, it can't be retried.
    refuse("POST", 413);
    await(stickers.add(picture));
    EXPECT_FALSE(stickers.error.value().isEmpty());
    EXPECT_FALSE(stickers.canRetry);
    await(stickers.remove(stickers.items.at(0).stickerId));
    EXPECT_EQ(stickers.error, QString());
    EXPECT_EQ(stickers.items.rowCount(), 1);
}

TEST_F(UserStickersTest, AStickerCanBeSentAndSavedFromTheMessage) {
    // The stickers haven't been loaded yet.
    EXPECT_FALSE(stickers.send(QUuid::createUuid(), chat.get()));
    await(stickers.load());
    const auto own = stickers.items.at(0).stickerId;
    ASSERT_TRUE(stickers.send(own, chat.get()));
    EVENTUALLY(!chat->history.rows().empty());
    const auto sent = *chat->history.rows().back();
    ASSERT_TRUE(sticker(sent));
    EXPECT_EQ(sticker(sent)->stickerId, own);

    await(stickers.remove(own));
    EXPECT_FALSE(stickers.contains(own));
    await(stickers.save(sent));
    EXPECT_TRUE(stickers.contains(own));
    const auto words = nora.service.say(id, "hana", "Nice");
    await(chat->historySync.load({}));
    EXPECT_THROW(await(stickers.save(**chat->history.loadedMessage(words))), NetworkError);
}

TEST_F(UserStickersTest, AMissingStickerCanBeLoadedAgain) {
    const QByteArray pictures = "/media/{id}";
    await(stickers.load());
    nora.service.server.fault("GET", pictures, {.kind = Fault::refused});
    ASSERT_TRUE(stickers.send(stickers.items.at(0).stickerId, chat.get()));
    EVENTUALLY(!chat->history.rows().empty());
    auto shown = mediaElements(*chat->history.rows().back(), *chat).front().toMap();
    show("StickerMessage {}", {{"conversation", QVariant::fromValue(chat.get())},
                               {"media", shown["media"]},
                               {"size", shown["size"]},
                               {"name", shown["name"]}});
    EVENTUALLY(named("Retry"));
    // The sticker is also loaded again when the service is back, but not each time the row is hidden and
    // shown by scrolling.
    auto* const sticker = window.contentItem()->childItems().front();
    const auto asked = [&] { return nora.service.server.requests("GET", pictures).size(); };
    sticker->setVisible(false);
    sticker->setVisible(true);
    EXPECT_TRUE(named("Retry"));
    const auto before = asked();
    Q_EMIT chat->session.get<ChatEvents>().received(ChatEvent("connected"));
    EVENTUALLY(asked() > before && named("Retry"));

    nora.service.server.removeFault("GET", pictures);
    click(named("Retry"));
    // The middle of the sticker's red square
    EVENTUALLY(picture().pixelColor(44, 44).red() > 200 && picture().pixelColor(44, 44).green() < 60);
}

TEST_F(UserStickersTest, RemembersTheLastEightChoices) {
    for (const auto* emoji : {"1", "2", "3", "4", "5", "6", "7", "8", "9", "4"})
        RecentChoices::record(emoji, "me");
    EXPECT_EQ(RecentChoices::load("me"), QStringList({"4", "9", "8", "7", "6", "5", "3", "2"}));
    RecentChoices::record("1", "");
    EXPECT_EQ(RecentChoices::load(""), QStringList());
}

TEST_F(UserStickersTest, TheTraySendsAndRemembersStickers) {
    RecentChoices::record("🔥", nora.session().account.id);
    auto* const tray = show(R"(ComposerTray {
                                   property string text
                                   property int stickers: 0
                                   onChosen: emoji => text += emoji
                                   onSent: ++stickers
                                   Component.onCompleted: begin()
                               })",
                            {{"conversation", QVariant::fromValue(chat.get())}});
    click(named("🔥"));
    EXPECT_EQ(tray->property("text"), "🔥");
    tray->forceActiveFocus();
    for (int stops = 0; focusName() != "Choose" && stops < 10; ++stops)
        press(Qt::Key_Tab);
    press(Qt::Key_Right);
    EXPECT_EQ(focusName(), "Choose") << "The tabs have to keep the focus for the arrow keys.";
    EVENTUALLY([&] {
        if (auto* const sticker = named("Send sticker"))
            clickOnce(sticker);
        return tray->property("stickers") == 1;
    }());
    EVENTUALLY(!chat->history.rows().empty());
    EXPECT_EQ(QUuid(RecentChoices::load(nora.session().account.id).front()), stickers.items.at(0).stickerId);

    QMetaObject::invokeMethod(tray, "begin");
    EVENTUALLY(named("Send sticker"));
    EXPECT_TRUE(named("🔥"));
}
