#include "PopupsTest.h"

using namespace Qt::StringLiterals;

using SheetsTest = PopupsTest;

TEST_F(SheetsTest, ReturnConfirmsUnlessTheActionIsDestructive) {
    for (const bool destructive : {false, true}) {
        showOpener({R"(
            Confirmation {
                %1
                id: question
                title: "Clear the history?"; action: "Clear History"
                onAccepted: page.done += "accepted"
                onRejected: page.done += "rejected"
            })",
                    "question.open()"});
        page->findChild<QObject*>(u"popup"_s)->setProperty("destructive", destructive);
        press(Qt::Key_Return);
        EVENTUALLY(isOpen());
        press(Qt::Key_Return);
        EVENTUALLY(!isOpen());
        EXPECT_EQ(page->property("done"), destructive ? u"rejected"_s : u"accepted"_s);
    }
}

TEST_F(SheetsTest, ReturnInAFieldPressesTheMainButtonIfItIsEnabled) {
    showOpener({R"(
        Sheet {
            %1
            id: sheet
            title: "Group name"
            contentItem: TextField { focus: true; placeholderText: "Name" }
            buttons: [
                Button { text: "Cancel"; onClicked: sheet.reject() },
                Button { text: "Save"; enabled: sheet.contentItem.text !== ""; onClicked: page.done += "saved" }
            ]
        })",
                "sheet.open()"});
    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    press(Qt::Key_Return);
    EXPECT_EQ(page->property("done"), QString());
    type(u"Lisbon"_s);
    press(Qt::Key_Return);
    EXPECT_EQ(page->property("done"), u"saved"_s);
    press(Qt::Key_Tab);
    press(Qt::Key_Return);
    EVENTUALLY(!isOpen());
    EXPECT_EQ(page->property("done"), u"saved"_s) << "Return presses the focused button itself.";
}

TEST_F(SheetsTest, EscapeClosesAMenuBeforeItAsksAboutTheSheetBelow) {
    showOpener({R"(
        Sheet {
            %1
            id: sheet
            closePolicy: Sheet.NoAutoClose
            contentItem: TextField {
                id: field
                focus: true
                Menu { id: menu; MenuItem { text: "Photos" } }
                Keys.onMenuPressed: menu.openUnder(field)
            }
            DiscardQuestion { page: sheet; asks: true }
        })",
                "sheet.open()"});
    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    press(Qt::Key_Menu);
    EVENTUALLY(named(u"Photos"_s));
    press(Qt::Key_Escape);
    EVENTUALLY(!named(u"Photos"_s));
    EXPECT_EQ(named(u"Discard changes?"_s), nullptr);
    press(Qt::Key_Escape);
    EVENTUALLY(named(u"Discard changes?"_s));
    EXPECT_TRUE(isOpen());
}

TEST_F(SheetsTest, ButtonsThatDoNotFitSideBySideAreStacked) {
    showOpener({R"(
        Sheet {
            %1
            id: sheet
            contentItem: Item {}
            buttons: [
                Button { text: "Cancel" },
                Button { text: "Remove everything from this computer" }
            ]
        })",
                "sheet.open()"});
    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    auto* const cancel = named(u"Cancel"_s);
    EVENTUALLY(cancel->mapToScene({}).x() >= 0 &&
               cancel->mapToScene({0, cancel->height()}).y() <=
                   named(QRegularExpression("^Remove"))->mapToScene({}).y());
}

TEST_F(SheetsTest, ReturnIgnoresBusyAndInvisibleButtons) {
    showOpener({R"(
        Sheet {
            %1
            id: sheet
            property bool sent: false
            contentItem: TextField { focus: true; visible: !sheet.sent }
            buttons: [
                Button { id: send; visible: !sheet.sent; text: "Send"; onClicked: { page.done += "sending "; busy = true } },
                Button { visible: sheet.sent; text: "Done"; onClicked: sheet.accept() }
            ]
        })",
                "sheet.open()"});
    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    press(Qt::Key_Return);
    press(Qt::Key_Return, Qt::ControlModifier);
    EXPECT_EQ(page->property("done"), u"sending "_s);
    page->findChild<QObject*>(u"popup"_s)->setProperty("sent", true);
    press(Qt::Key_Return);
    EVENTUALLY(!isOpen());
}

TEST_F(SheetsTest, ShortcutsWorkAsSoonAsASheetCloses) {
    QQuickItem* page = show(uR"(
        Item {
            property int pressed: 0
            id: page; width: 600; height: 400
            Shortcut { sequence: "Ctrl+K"; onActivated: ++page.pressed }
            function tell() { alert.open() }
            Alert { id: alert; title: "Done"; text: "All of it" }
        })"_s);
    QMetaObject::invokeMethod(page, "tell");
    EVENTUALLY(focusName() == "OK");
    press(Qt::Key_K, Qt::ControlModifier);
    EXPECT_EQ(page->property("pressed"), 0);
    press(Qt::Key_Escape);
    press(Qt::Key_K, Qt::ControlModifier);
    EXPECT_EQ(page->property("pressed"), 1);
}
