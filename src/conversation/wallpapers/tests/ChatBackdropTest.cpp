#include "ChatStore.h"
#include "DefaultBackground.h"
#include "Inbox.h"
#include "OwnBackground.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QBuffer>

namespace {

/// A photo that is wider than the chat: red at the top, and blue at the bottom.
ChatWallpaper photo() {
    QImage image(300, 100, QImage::Format_RGB32);
    image.fill(Qt::red);
    for (int y = 50; y < 100; ++y)
        for (int x = 0; x < 300; ++x)
            image.setPixelColor(x, y, Qt::blue);
    ChatWallpaper wallpaper;
    QBuffer buffer(&wallpaper.photo);
    image.save(&buffer, "PNG");
    return wallpaper;
}

/// Shows a green list over the wallpaper of Nora's chat with Hana.
class ChatBackdropTest : protected SignedInUser, public ViewTest {
protected:
    ChatBackdropTest() {
        auto& store = session().get<ChatStore>();
        const auto id = service.direct("nora", "hana");
        await(store.inbox.load({}));
        chat = store.conversation(*store.inbox.row(id));
        show(R"(Rectangle {
                    id: screen
                    property Conversation conversation
                    property int mode
                    width: 100
                    height: 300
                    color: Theme.content
                    onModeChanged: Theme.mode = mode
                    ChatBackdrop { id: backdrop; anchors.fill: parent; conversation: screen.conversation }
                    Rectangle { x: 50; width: 50; height: 300; color: "#00FF00" }
                    BackdropFade { anchors.fill: parent; backdrop: backdrop; above: 40; below: 40 }
                })",
             {{"conversation", QVariant::fromValue(chat.get())}});
    }
    ~ChatBackdropTest() override { show("Item { Component.onCompleted: Theme.mode = Theme.System }"); }

    void choose(const ChatWallpaper& wallpaper) {
        auto& own = chat->get<OwnBackground>();
        own.background.save(wallpaper, *own.file.value());
    }
    QColor at(int x, int y) { return picture().pixelColor(x, y); }
    /// Returns whether the list is invisible at this height.
    bool isCovered(int y) {
        const auto shown = picture();
        const auto bare = shown.pixelColor(20, y);
        const auto covered = shown.pixelColor(80, y);
        return std::abs(bare.red() - covered.red()) < 4 && std::abs(bare.green() - covered.green()) < 8 &&
               std::abs(bare.blue() - covered.blue()) < 4;
    }

    std::shared_ptr<Conversation> chat;
};

} // namespace

TEST_F(ChatBackdropTest, TheListFadesIntoTheWallpaper) {
    for (const auto& wallpaper : {ChatWallpaper(), ChatWallpaper{.tint = WallpaperTint::Peach}, photo()}) {
        choose(wallpaper);
        // Reading the photo takes a moment.
        EVENTUALLY(isCovered(0) && isCovered(280) && isCovered(299));
        EXPECT_EQ(at(80, 150), QColor(0, 255, 0));
        EXPECT_FALSE(isCovered(38));
    }
}

TEST_F(ChatBackdropTest, ColoursAndPhotosFollowTheTheme) {
    EXPECT_EQ(at(20, 150), QColor(Qt::white));
    choose({.tint = WallpaperTint::Peach});
    EXPECT_EQ(at(20, 0), QColor(255, 245, 236));
    choose(photo());
    EVENTUALLY(at(20, 60) == QColor(255, 122, 122));
    EXPECT_EQ(at(20, 200), QColor(122, 122, 255));
    window.contentItem()->childItems().front()->setProperty("mode", 2);
    EXPECT_EQ(at(20, 60), QColor(127, 0, 0));
    choose({});
    EXPECT_EQ(at(20, 150), QColor("#1C1D21"));
}
