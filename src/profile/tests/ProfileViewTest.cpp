#include "SignedInUser.h"
#include "ViewTest.h"

namespace {

class ProfileViewTest : protected SignedInUser, public ViewTest {
protected:
    ProfileViewTest() {
        show("Item { id: root; width: 700; height: 640; required property AppStateViewModel model;"
             "OwnProfile { id: sheet; model: root.model; Component.onCompleted: Qt.callLater(open) } }",
             {{"model", QVariant::fromValue(&app)}});
    }
    ~ProfileViewTest() override { show("Item {}"); }

    void choose(const QString& name) {
        EVENTUALLY(named(name));
        picture();
        click(named(name));
    }
};

class AccountProfileTest : protected SignedInUser, public ViewTest {
protected:
    ~AccountProfileTest() override { show("Item {}"); }
};

} // namespace

TEST_F(ProfileViewTest, EscapeGoesBackStepByStep) {
    choose("Account Security");
    EVENTUALLY(named("Change Password") || named("Set Password"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Back"));
    choose("My QR Code");
    EVENTUALLY(named("Contact QR code"));
    press(Qt::Key_Escape);
    EVENTUALLY(named("View Public Profile"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("View Public Profile"));
}

TEST_F(ProfileViewTest, ReportsAShortPassword) {
    choose("Account Security");
    EVENTUALLY(named("Sign-in methods") && !named("View Public Profile"));
    choose("Set Password");
    EVENTUALLY(focusName() == "New password (at least 8 characters)");
    type("short");
    EXPECT_FALSE(named("Use at least 8 characters."));
    press(Qt::Key_Tab);
    EXPECT_TRUE(named("Use at least 8 characters."));
}

TEST_F(ProfileViewTest, ReturnSavesWhatWasTyped) {
    choose("Bio");
    EVENTUALLY(named("Save"));
    type("Sails");
    press(Qt::Key_Return, Qt::ShiftModifier);
    type("Sings");
    press(Qt::Key_Return);
    EVENTUALLY(named("Sails\nSings") && !named("Save"));
}

TEST_F(ProfileViewTest, BackspaceSkipsTheSignsBetweenDigits) {
    choose("Account Security");
    EVENTUALLY(named("Sign-in methods") && !named("View Public Profile"));
    choose("Phone");
    EVENTUALLY(focusName() == "Phone number, country code +1");
    type("4155550123");
    for (int count = 0; count < 4; ++count)
        press(Qt::Key_Left);
    press(Qt::Key_Backspace);
    press(Qt::Key_Backspace);
    type("7");
    EXPECT_EQ(focused()->property("text").toString(), "(415) 557-0123");
}

TEST_F(AccountProfileTest, HasABackButtonInAPanel) {
    auto* const panel = show(
        "Item { id: root; width: 400; height: 640; required property AppStateViewModel model;"
        "property bool gone: false; OwnProfileModel { id: profile; app: root.model }"
        "AccountProfile { anchors.fill: parent; inside: true; store: profile.chats; editor: profile.editor;"
        "account: profile.id; label: profile.label; name: profile.name; username: profile.username;"
        "photo: profile.photo; onClosed: root.gone = true } }",
        {{"model", QVariant::fromValue(&app)}});
    EVENTUALLY(named("Bio"));
    EXPECT_FALSE(named("Close"));
    click(named("Back"));
    EXPECT_TRUE(panel->property("gone").toBool());
}
