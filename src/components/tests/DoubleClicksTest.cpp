#include "Awaiting.h"
#include "ViewTest.h"

#include <QTest>

using namespace Qt::StringLiterals;

class DoubleClicksTest : public ViewTest {
protected:
    /// Returns what a double click on this button triggers.
    QString doneBy(const QString& name) {
        auto* const button = named(name);
        const auto middle = button->mapToScene({button->width() / 2, button->height() / 2}).toPoint();
        QTest::mouseDClick(&window, Qt::LeftButton, {}, middle);
        return page->property("done").toString();
    }
    void showPage(const char* content) {
        page = show(uR"(
            Item {
                id: page
                property string done
                width: 400; height: 350
                component Doing: Button { onClicked: page.done += text + "." }
                %1
            })"_s.arg(QString::fromLatin1(content)));
    }

    QQuickItem* page = nullptr;
};

TEST_F(DoubleClicksTest, PressAButtonTwiceIfItStaysTheSame) {
    showPage("Doing { property int rest: 3; text: 'Next (' + rest + ')'; onClicked: --rest }");
    EXPECT_EQ(doneBy(u"Next (3)"_s), u"Next (3).Next (2)."_s);
}

TEST_F(DoubleClicksTest, DoNotPressAButtonThatReplacesTheFirstOne) {
    showPage("Doing { text: 'Connect'; visible: !page.done } Doing { text: 'Cancel'; visible: page.done }");
    EXPECT_EQ(doneBy(u"Connect"_s), u"Connect."_s);
    showPage("Doing { text: page.done ? 'Stop' : 'Install' }");
    EXPECT_EQ(doneBy(u"Install"_s), u"Install."_s);
    showPage("Doing { text: 'Dismiss'; actsOn: page.done ? 'Second notice' : 'First notice' }");
    EXPECT_EQ(doneBy(u"Dismiss"_s), u"Dismiss."_s);
}

TEST_F(DoubleClicksTest, AnswerAQuestionOnce) {
    showPage("Confirmation { id: question; action: 'Delete'; onAccepted: page.done += 'Deleted.' }"
             "Doing { text: 'Ask'; onClicked: question.open() }");
    click(named(u"Ask"_s));
    EXPECT_EQ(doneBy(u"Delete"_s), u"Ask.Deleted."_s);
}

TEST_F(DoubleClicksTest, AnswerAQuestionOnceIfTheMouseMovesOrByTouch) {
    showPage("Confirmation { id: question; action: 'Delete'; onAccepted: page.done += 'Deleted.' }"
             "Doing { text: 'Ask'; onClicked: question.open() }");
    const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
    for (const bool byFinger : {false, true}) {
        page->setProperty("done", QString());
        click(named(u"Ask"_s));
        auto* const button = named(u"Delete"_s);
        hover(button);
        for (const int way : {0, 12}) {
            const auto place =
                button->mapToScene({button->width() / 2 + way, button->height() / 2}).toPoint();
            if (byFinger) {
                QTest::touchEvent(&window, screen.get()).press(way, place);
                QTest::touchEvent(&window, screen.get()).release(way, place);
            } else {
                QTest::mouseClick(&window, Qt::LeftButton, {}, place);
            }
        }
        EXPECT_EQ(page->property("done"), u"Ask.Deleted."_s);
    }
}

TEST_F(DoubleClicksTest, DoNotCloseAPopupThatTheFirstClickHasOpened) {
    showPage("Popover { id: more; contentItem: Label { text: 'Page' } }"
             "Doing { text: 'More'; onClicked: more.openAt(this) }");
    doneBy(u"More"_s);
    EXPECT_TRUE(named(u"Page"_s));
    click(page);
    EVENTUALLY(!named(u"Page"_s));
}
