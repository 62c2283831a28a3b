#include "Awaiting.h"
#include "FailureNotices.h"
#include "UserInput.h"
#include "ViewTest.h"

#include <QTest>

using namespace Qt::StringLiterals;

class FailureNoticeTest : public ViewTest {
protected:
    FailureNoticeTest() { show("TextField { width: 400; height: 400; Accessible.name: 'Message' }"); }

    FailureNotices& failures = FailureNotices::shared();
};

TEST_F(FailureNoticeTest, ShowsOneMessageAfterTheOther) {
    int saved = 0;
    for (const auto& file : {u"Prices.pdf"_s, u"Tune.mp3"_s})
        failures.add(
            {.title = u"Couldn’t save"_s, .about = file, .reason = u"Offline"_s, .again = [&] { ++saved; }});
    failures.add({.title = u"Couldn’t block"_s, .reason = u"Offline"_s});
    EVENTUALLY(named(u"Prices.pdf: Offline"_s) && focusName() == u"Try Again"_s);
    press(Qt::Key_Return);
    EVENTUALLY(named(u"Tune.mp3: Offline"_s) && focusName() == u"Try Again"_s);
    press(Qt::Key_Escape);
    EVENTUALLY(named(u"Couldn’t block"_s) && focusName() == u"OK"_s);
    press(Qt::Key_Space);
    EVENTUALLY(!named(u"Couldn’t block"_s));
    EXPECT_EQ(saved, 1);
    EXPECT_EQ(failures.current, 0);
}

TEST_F(FailureNoticeTest, TypingDoesNotCloseTheMessage) {
    named(u"Message"_s)->forceActiveFocus();
    type(u"Dear"_s);
    failures.add({.title = u"Couldn’t block"_s, .reason = u"Offline"_s});
    QTest::qWait(100);
    type(u" Maya, "_s);
    EXPECT_FALSE(named(u"Couldn’t block"_s));
    EXPECT_EQ(named(u"Message"_s)->property("text"), u"Dear Maya, "_s);
    EVENTUALLY(named(u"Couldn’t block"_s) && focusName() == u"OK"_s);
    // The person has only paused, and continues typing.
    type(u"I love "_s);
    press(Qt::Key_Return);
    press(Qt::Key_Escape);
    QTest::qWait(100);
    EXPECT_TRUE(named(u"Couldn’t block"_s));
    EVENTUALLY(!UserInput::shared().writing && focusName() == u"OK"_s);
    press(Qt::Key_Return);
    EVENTUALLY(!named(u"Couldn’t block"_s));
}

TEST_F(FailureNoticeTest, ShowsTheMessageInTheActiveWindow) {
    QQuickWindow other;
    other.show();
    other.requestActivate();
    EVENTUALLY(!window.isActive());
    failures.add({.title = u"Couldn’t block"_s, .reason = u"Offline"_s});
    QTest::qWait(100);
    EXPECT_FALSE(named(u"Couldn’t block"_s));
    window.requestActivate();
    EVENTUALLY(named(u"Couldn’t block"_s));
    other.requestActivate();
    EVENTUALLY(!named(u"Couldn’t block"_s));
    EXPECT_NE(failures.current, 0);
    failures.dismiss();
}
