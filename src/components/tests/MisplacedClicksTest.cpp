#include "MisplacedClicks.h"
#include "Awaiting.h"
#include "Clock.h"
#include "ViewTest.h"

#include <QMimeData>
#include <QSignalSpy>
#include <QTest>

using namespace Qt::StringLiterals;

class MisplacedClicksTest : public ViewTest {
protected:
    MisplacedClicksTest() {
        page = show(uR"(
            import QtQuick.Templates as T
            Item {
                id: page
                property string chosen
                property var people: ["Maya", "Tomás"]
                width: 200; height: 280
                focus: true
                Keys.onPressed: event => page.chosen += event.text
                component Row: T.ItemDelegate {
                    property string actsOn
                    property bool takesMissedClicks: false
                    width: 100; height: 40
                    onClicked: page.chosen += text
                    FileDrop { anchors.fill: parent; onDropped: page.chosen += "file for " + parent.text }
                }
                Row { objectName: "opened"; height: 280; text: "Settings"; visible: false }
                Column {
                    objectName: "list"
                    Accessible.role: Accessible.List
                    Row { objectName: "newest"; text: "Inês"; visible: false }
                    Repeater {
                        model: page.people
                        Row { required property string modelData; text: modelData }
                    }
                    Row { objectName: "reaction"; actsOn: text; text: "👍" }
                    Row { objectName: "first"; text: "Remove" }
                    Row { text: "Remove" }
                }
            })"_s);
    }
    /// Returns what a press on this button triggers if `change` happens just before it, and this long after
    /// the person's last action.
    QString chosen(const QString& name, const std::function<void()>& change,
                   std::chrono::milliseconds after = 1s) {
        page->setProperty("chosen", QString());
        press(Qt::Key_Shift);
        clock.advance(after);
        auto* const button = named(name);
        hover(button);
        mouse = button->mapToScene({button->width() / 2, button->height() / 2}).toPoint();
        draw();
        change();
        return pressedLater();
    }
    /// Like `chosen`, but the change happens while the mouse is still moving to the button.
    QString chosenFromAfar(const QString& name, const std::function<void()>& change) {
        return chosen(u"👍"_s, [&] {
            auto* const button = named(name);
            mouse = button->mapToScene({button->width() / 2, button->height() / 2}).toPoint();
            change();
            draw();
            QTest::mouseMove(&window, mouse);
        });
    }
    QString pressedLater() {
        draw(); // updates the layout
        draw();
        clock.advance(300ms);
        QTest::mousePress(&window, Qt::LeftButton, {}, mouse);
        // No hand is completely still.
        QTest::mouseMove(&window, mouse + QPoint(1, 0));
        QTest::mouseRelease(&window, Qt::LeftButton, {}, mouse + QPoint(1, 0));
        return page->property("chosen").toString();
    }

    void draw() {
        QSignalSpy drawn(&window, &QQuickWindow::frameSwapped);
        window.update();
        EXPECT_TRUE(drawn.wait());
    }

    ManualClock clock;
    /// Only used here, because other tests press faster than people do.
    const std::unique_ptr<QObject> filter{ignoreMisplacedClicks()};
    QQuickItem* page = nullptr;
    QPoint mouse;
};

TEST_F(MisplacedClicksTest, IgnoresPressesOnItemsThatHaveJustMovedUnderTheMouse) {
    EXPECT_EQ(chosen(u"Maya"_s, [&] { find(u"newest"_s)->setVisible(true); }), u""_s);
    EXPECT_EQ(pressedLater(), u"Inês"_s);
    EXPECT_EQ(chosen(u"Remove"_s, [&] { find(u"first"_s)->setVisible(false); }), u""_s);
    // The same item now acts on something else.
    EXPECT_EQ(chosen(u"👍"_s, [&] { find(u"reaction"_s)->setProperty("text", u"❤️"_s); }), u""_s);
}

TEST_F(MisplacedClicksTest, ClicksARowThatTakesMissedClicksUnlessItIsReused) {
    auto* const maya = named(u"Maya"_s);
    maya->setProperty("takesMissedClicks", true);
    EXPECT_EQ(chosen(u"Maya"_s, [&] { find(u"newest"_s)->setVisible(true); }), u"Maya"_s);
    QTest::mouseDClick(&window, Qt::LeftButton, {}, mouse); // the person has double-clicked
    EXPECT_EQ(page->property("chosen"), u"Maya"_s);
    clock.advance(1s);
    EXPECT_EQ(pressedLater(), u"MayaInês"_s);
    find(u"newest"_s)->setVisible(false);
    EXPECT_EQ(chosen(u"Maya"_s,
                     [&] {
                         find(u"newest"_s)->setVisible(true);
                         maya->setProperty("actsOn", u"another chat"_s);
                     }),
              u""_s);
}

TEST_F(MisplacedClicksTest, AcceptsPressesOnThePageThatTheLastActionHasOpenedButNotOnRowsThatMoveMeanwhile) {
    const auto open = [&] {
        find(u"list"_s)->setVisible(false);
        find(u"opened"_s)->setVisible(true);
    };
    EXPECT_EQ(chosen(u"Maya"_s, [&] { find(u"newest"_s)->setVisible(true); }, 100ms), u""_s);
    EXPECT_EQ(chosen(u"Maya"_s, open, 100ms), u"Settings"_s);
    find(u"opened"_s)->setVisible(false);
    find(u"list"_s)->setVisible(true);
    EXPECT_EQ(chosen(u"Maya"_s, open), u""_s);
}

TEST_F(MisplacedClicksTest, IgnoresItemsThatMoveBeforeTheMouseArrivesOrAFileIsDropped) {
    EXPECT_EQ(chosenFromAfar(u"Maya"_s, [] {}), u"Maya"_s);
    EXPECT_EQ(chosenFromAfar(u"Maya"_s, [&] { find(u"newest"_s)->setVisible(true); }), u""_s);
    QMimeData file;
    file.setUrls({QUrl::fromLocalFile(u"/home/kim/a.txt"_s)});
    const auto drop = [&] {
        QDragEnterEvent enter(mouse, Qt::CopyAction, &file, Qt::LeftButton, {});
        QCoreApplication::sendEvent(&window, &enter);
        QDragMoveEvent move(mouse + QPoint(20, 0), Qt::CopyAction, &file, Qt::LeftButton, {});
        QCoreApplication::sendEvent(&window, &move);
        QDropEvent event(mouse, Qt::CopyAction, &file, Qt::LeftButton, {});
        QCoreApplication::sendEvent(&window, &event);
        return page->property("chosen").toString();
    };
    clock.advance(1s);
    draw();
    find(u"newest"_s)->setVisible(false);
    draw();
    EXPECT_EQ(drop(), u""_s);
    clock.advance(1s);
    EXPECT_EQ(drop(), u"file for Maya"_s);
}

TEST_F(MisplacedClicksTest, AcceptsAClickIfTheButtonMovesAwayBeforeTheRelease) {
    auto* const button = named(u"Maya"_s);
    hover(button);
    mouse = button->mapToScene({button->width() / 2, button->height() / 2}).toPoint();
    QTest::mousePress(&window, Qt::LeftButton, {}, mouse);
    find(u"newest"_s)->setVisible(true);
    draw();
    QTest::mouseMove(&window, mouse + QPoint(1, 0));
    QTest::mouseRelease(&window, Qt::LeftButton, {}, mouse + QPoint(1, 0));
    EXPECT_EQ(page->property("chosen"), u"Maya"_s);
}

TEST_F(MisplacedClicksTest, AcceptsPressesOnRecreatedItemsAndOnResultsOfTheLastAction) {
    EXPECT_EQ(chosen(u"Maya"_s, [&] { page->setProperty("people", QStringList{u"Maya"_s, u"Tomás"_s}); }),
              u"Maya"_s);
    find(u"newest"_s)->setVisible(true);
    EXPECT_EQ(pressedLater(), u"MayaInês"_s);
}
