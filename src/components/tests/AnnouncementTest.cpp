#include "RecordedAnnouncements.h"
#include "ViewTest.h"

using AnnouncementTest = ViewTest;

TEST_F(AnnouncementTest, AnnouncesEachNewErrorOnceWhileItsPageIsVisible) {
    auto* const page = show(R"(
        Item {
            id: page
            width: 200; height: 100
            property string problem
            property bool open: true
            Loader {
                active: page.open
                sourceComponent: FailureText { text: page.problem }
            }
        })");
    const RecordedAnnouncements announced;
    const auto say = [&](const QString& problem) {
        page->setProperty("problem", problem);
        QCoreApplication::processEvents();
    };
    say("Offline");
    EXPECT_EQ(announced.words, QStringList{"Offline"});
    page->setVisible(false);
    page->setVisible(true);
    EXPECT_EQ(announced.words.size(), 1) << "the error hasn't changed";
    say("Refused");
    say("");
    say("Refused");
    EXPECT_EQ(announced.words, QStringList({"Offline", "Refused", "Refused"}));

    page->setVisible(false);
    say("Unseen");
    say("Late");
    EXPECT_EQ(announced.words.size(), 3);
    page->setVisible(true);
    EXPECT_EQ(announced.words.mid(3), QStringList{"Late"});

    page->setProperty("open", false);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_EQ(announced.words.size(), 4) << "the error was only removed";
}

TEST_F(AnnouncementTest, AnnouncesTheErrorOfAFieldUnlessItGetsTheFocus) {
    auto* const page = show(R"(
        Item {
            width: 200; height: 100
            property alias problem: field.error
            TextField { id: field; placeholderText: "Code" }
        })");
    auto* const field = named("Code");
    const RecordedAnnouncements announced;
    const auto say = [&](const QString& problem, bool moves) {
        page->setProperty("problem", problem);
        if (moves)
            field->forceActiveFocus();
        QCoreApplication::processEvents();
    };
    say("Wrong", true);
    EXPECT_TRUE(announced.words.isEmpty()) << "it is read when the field gets the focus";
    say("", false);
    say("Wrong", false);
    EXPECT_EQ(announced.words, QStringList{"Wrong"});
}
