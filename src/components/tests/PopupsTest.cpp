#include "PopupsTest.h"

#include <QQmlComponent>

using namespace Qt::StringLiterals;

namespace {

const Popup menu{"Menu { %1 id: popup; MenuItem { text: \"Reply\" } MenuItem { text: \"Remove\" } }",
                 "popup.openUnder(opener)"};
const Popup popover{
    "Popover { %1 id: popup; Column { width: 200; height: 100; Button { text: \"Message\" } } }",
    "popup.openAt(opener)"};
const Popup highPopover{"Popover { %1 id: popup; Item { implicitWidth: 200; implicitHeight: 250 } }",
                        "popup.openAt(opener)"};
const Popup confirmation{"Confirmation { %1 id: popup; title: \"Send?\"; action: \"Send\" }", "popup.open()"};
const Popup alert{"Alert { %1 id: popup; title: \"Not sent\"; text: \"Try again. \".repeat(200) }",
                  "popup.open()"};

} // namespace

class EveryPopupTest : public PopupsTest, public testing::WithParamInterface<Popup> {};

TEST_P(EveryPopupTest, KeepsTheFocusAndReturnsItWhenItCloses) {
    showOpener(GetParam());
    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    for (int times = 0; times < 4; ++times) {
        EXPECT_FALSE(page->isAncestorOf(focused())) << reached().toStdString();
        press(Qt::Key_Tab);
    }
    press(Qt::Key_Escape);
    EVENTUALLY(!isOpen());
    EXPECT_EQ(reached(), u"Open"_s);
    EXPECT_TRUE(focused()->property("visualFocus").toBool());
}

TEST_P(EveryPopupTest, StaysInsideTheWindow) {
    for (const auto place :
         {QPoint(0, 0), QPoint(340, 0), QPoint(0, 318), QPoint(340, 318), QPoint(150, 170)}) {
        showOpener(GetParam(), place);
        press(Qt::Key_Return);
        EVENTUALLY(isOpen());
        const auto* plate =
            page->findChild<QObject*>(u"popup"_s)->property("background").value<QQuickItem*>();
        const auto shown = plate->mapRectToScene(plate->boundingRect());
        EXPECT_TRUE(QRectF(0, 0, 400, 350).contains(shown)) << place.x() << "," << place.y();
        EXPECT_GT(shown.height(), 50);
    }
}

INSTANTIATE_TEST_SUITE_P(Kinds, EveryPopupTest,
                         testing::Values(menu, popover, highPopover, confirmation, alert));

TEST_F(PopupsTest, PopupsStayInPlaceWhenTheirControlMoves) {
    for (const auto& popup : {menu, popover}) {
        showOpener(popup, {60, 100});
        press(Qt::Key_Return);
        EVENTUALLY(isOpen());
        const auto* const row = named(QRegularExpression(u"Reply|Message"_s));
        const auto place = row->mapToScene({});
        page->childItems().at(1)->setY(20);
        picture();
        EXPECT_EQ(row->mapToScene({}), place);
    }
}

TEST_F(PopupsTest, AQuestionFromAMenuReturnsTheFocusToTheButtonThatOpenedTheMenu) {
    showOpener({R"(
        Menu { id: menu; MenuItem { text: "Clear"; onTriggered: question.open() } }
        Confirmation { %1 id: question; title: "Clear?"; action: "Clear" })",
                "menu.openUnder(opener)"});
    press(Qt::Key_Return);
    press(Qt::Key_Down);
    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    press(Qt::Key_Escape);
    EVENTUALLY(reached() == u"Open"_s);
}

TEST_F(PopupsTest, TheParentGetsTheFocusBackIfTheItemWasDeleted) {
    page = show(uR"(
        Item {
            width: 400; height: 350
            FocusScope {
                objectName: "chat"
                Keys.onPressed: event => objectName = event.text
                Loader { id: words; focus: true; sourceComponent: TextEdit { focus: true; readOnly: true } }
            }
            Confirmation { id: question; objectName: "popup"; title: "Send?"; action: "Send"; onOpened: words.active = false }
            function ask() { words.item.forceActiveFocus(); question.open(); }
        })"_s);
    QMetaObject::invokeMethod(page, "ask");
    EVENTUALLY(isOpen());
    press(Qt::Key_Escape);
    EVENTUALLY(!isOpen());
    type(u"a"_s);
    EXPECT_EQ(page->childItems().front()->objectName(), u"a"_s);
}

TEST_F(PopupsTest, APopoverHidesItsArrowIfTheControlMoves) {
    auto* const page = show(R"(
        Item {
            width: 500; height: 400
            function begin() { card.openBeside(picture); }
            Button { id: picture; objectName: "picture"; y: 200; text: "Maya" }
            Popover { id: card; contentItem: Button { text: "Message" } }
        })");
    QMetaObject::invokeMethod(page, "begin");
    EVENTUALLY(named("Message"));
    const std::function<bool(const QQuickItem*)> points = [&](const QQuickItem* item) {
        return item->isVisible() && (QByteArray(item->metaObject()->className()).startsWith("PopoverArrow") ||
                                     std::ranges::any_of(item->childItems(), points));
    };
    EVENTUALLY(points(window.contentItem()));
    find("picture")->setY(150);
    EVENTUALLY(!points(window.contentItem()));
    EXPECT_TRUE(named("Message"));
}

TEST_F(PopupsTest, TheMouseWheelScrollsAPopupThatCoversAnother) {
    QQmlComponent component(&engine);
    component.setData(R"(
        import QtQuick
        import Vyn
        AppWindow {
            id: window
            minimumContentSize: Qt.size(400, 300)
            property alias scrolled: list.contentY
            function start() {
                sheet.open();
                popover.openAt(opener);
            }
            Item {
                id: opener
                anchors.centerIn: parent
            }
            Sheet {
                id: sheet
            }
            Popover {
                id: popover
                contentItem: ListView {
                    id: list
                    implicitWidth: 200
                    implicitHeight: 100
                    model: 100
                    delegate: Item { implicitHeight: 30 }
                }
            }
        })",
                      QUrl());
    const std::unique_ptr<QObject> object(component.create());
    auto* shown = qobject_cast<QQuickWindow*>(object.get());
    ASSERT_NE(shown, nullptr) << component.errorString().toStdString();
    shown->show();
    EVENTUALLY(shown->grabWindow().pixelColor(200, 100) == Qt::white);
    QMetaObject::invokeMethod(shown, "start");
    ulong time = 1000;
    const QPointF at(200, 230);
    EVENTUALLY([&] {
        QWheelEvent event(at, shown->mapToGlobal(at), {}, {0, -120}, Qt::NoButton, Qt::NoModifier,
                          Qt::NoScrollPhase, false);
        event.setTimestamp(time += 20);
        QCoreApplication::sendEvent(shown, &event);
        return shown->property("scrolled").toDouble() > 0;
    }());
}
