#include "Awaiting.h"
#include "PersonChoice.h"
#include "TestInputMethod.h"
#include "ViewTest.h"

#include <QAccessible>

using namespace Qt::StringLiterals;

class PeoplePickerTest : public ViewTest {
protected:
    PeoplePickerTest() {
        people.set({{.key = u"atlas"_s, .name = u"Atlas"_s, .section = u"Your Vyns"_s},
                    {.key = u"hana"_s, .name = u"Hana Ito"_s, .section = u"Contacts"_s, .checked = true},
                    {.key = u"scout"_s,
                     .name = u"Scout"_s,
                     .section = u"Contacts"_s,
                     .available = false,
                     .reason = u"Only the creator can add it."_s}});
        page = show(uR"(
            PeoplePicker {
                property string done
                required property RowModelBase chosen
                scope: "Search contacts"
                emptyText: "No contacts found"
                onToggled: key => done += key + " "
                onSearched: text => {
                    done += "?" + text + " ";
                    search = text;
                }
                onEntered: done += "! "
                PeopleChips { people: parent.parent.chosen; onRemoved: key => parent.parent.done += "-" + key + " " }
            })"_s,
                    {{u"people"_s, QVariant::fromValue<RowModelBase*>(&people)},
                     {u"chosen"_s, QVariant::fromValue<RowModelBase*>(&chosen)}});
    }

    QString done() const { return page->property("done").toString(); }
    /// Returns the name of the marked row, or of the item that has the focus.
    QString reached() const {
        for (int row = 0; row < people.rowCount(); ++row)
            if (auto* const item = named(people.at(row).name); item && item->property("reached").toBool())
                return people.at(row).name;
        return focusName();
    }

    PeopleRows people;
    PeopleRows chosen;
    QQuickItem* page = nullptr;
};

TEST_F(PeoplePickerTest, ReturnSelectsTheFirstResultEvenIfItArrivesLater) {
    const std::vector<PersonChoice> hana{{.key = u"hana"_s, .name = u"Hana Ito"_s}};
    page->forceActiveFocus();
    page->setProperty("loading", true);
    type(u"a"_s);
    press(Qt::Key_Return);
    // Return selects the visible result, even though others may follow.
    EVENTUALLY(done() == u"?a ! "_s);

    people.set({});
    type(u"b"_s);
    press(Qt::Key_Return);
    press(Qt::Key_Return);
    runReadyTasks();
    EXPECT_EQ(done(), u"?a ! ?b "_s);
    people.set(hana);
    EXPECT_EQ(done(), u"?a ! ?b ! "_s);

    people.set({});
    type(u"c"_s);
    press(Qt::Key_Return);
    type(u"d"_s);
    people.set(hana);
    EXPECT_EQ(done(), u"?a ! ?b ! ?c ?cd "_s) << "Another letter cancels the selection.";
}

TEST_F(PeoplePickerTest, CanBeUsedByKeyboardOnly) {
    page->forceActiveFocus();
    type(u"a"_s);
    press(Qt::Key_Down);
    EXPECT_EQ(reached(), u"Atlas"_s);
    press(Qt::Key_Space);
    press(Qt::Key_Down);
    press(Qt::Key_Space);
    press(Qt::Key_Down);
    press(Qt::Key_Space);
    EXPECT_EQ(done(), u"?a atlas hana "_s) << "Unavailable people get the focus, but aren't selected.";
    EXPECT_EQ(QAccessible::queryAccessibleInterface(named(u"Scout"_s))->text(QAccessible::Description),
              u"Only the creator can add it."_s);
    for (int times = 0; times < 3; ++times)
        press(Qt::Key_Up);
    EXPECT_EQ(reached(), u"Search contacts"_s);

    press(Qt::Key_Down);
    press(Qt::Key_End);
    EXPECT_EQ(reached(), u"Scout"_s);
    press(Qt::Key_Home);
    EXPECT_EQ(reached(), u"Atlas"_s);
    type(u"sc"_s);
    EXPECT_EQ(reached(), u"Search contacts"_s);
    press(Qt::Key_Return);
    press(Qt::Key_Return);
    type(u"b"_s);
    EXPECT_EQ(done(), u"?a atlas hana ?s ?sc ! ?b "_s)
        << "Typing searches, and Return selects the first result only once.";
}

TEST_F(PeoplePickerTest, DownGoesToTheFirstResultOfANewSearch) {
    page->forceActiveFocus();
    click(named(u"Hana Ito"_s));
    type(u"a"_s);
    press(Qt::Key_Down);
    EXPECT_EQ(reached(), u"Atlas"_s);
}

TEST_F(PeoplePickerTest, TheSearchFieldGetsTheFocusIfTheSelectedPersonDisappears) {
    page->forceActiveFocus();
    press(Qt::Key_Down);
    press(Qt::Key_Space);
    people.set({{.key = u"hana"_s, .name = u"Hana Ito"_s}});
    EVENTUALLY(reached() == u"Search contacts"_s);
    EXPECT_TRUE(focused()->inherits("QQuickTextInput"));
}

TEST_F(PeoplePickerTest, DoesNotTakeTheFocusBackIfTheSelectedPersonDisappears) {
    page->forceActiveFocus();
    press(Qt::Key_Down);
    press(Qt::Key_Space);
    // For example, the person was added, and the page with the picker is closing.
    QQuickItem other(window.contentItem());
    other.forceActiveFocus();
    people.set({{.key = u"hana"_s, .name = u"Hana Ito"_s}});
    EVENTUALLY(!named("Atlas"));
    picture();
    EXPECT_FALSE(page->hasActiveFocus());
}

TEST_F(PeoplePickerTest, DoesNotChangeTheSelectionItself) {
    const auto isChecked = [this](const QString& name) { return named(name)->property("checked").toBool(); };
    EXPECT_TRUE(isChecked(u"Hana Ito"_s));
    click(named(u"Atlas"_s));
    EXPECT_EQ(done(), u"atlas "_s);
    EXPECT_FALSE(isChecked(u"Atlas"_s));
    people.set({{.key = u"atlas"_s, .name = u"Atlas"_s, .checked = true}});
    EXPECT_TRUE(isChecked(u"Atlas"_s));
    picture();
    EXPECT_EQ(named(u"Contacts"_s), nullptr);
    people.set({});
    picture();
    EXPECT_NE(named(u"No contacts found"_s), nullptr);
}

TEST_F(PeoplePickerTest, ChipsRemovePeopleFromTheSelection) {
    chosen.set({{.key = u"hana"_s, .name = u"Hana Ito"_s}, {.key = u"atlas"_s, .name = u"Atlas"_s}});
    picture();
    clickOnce(named(u"Remove Hana Ito"_s));
    page->forceActiveFocus();
    press(Qt::Key_Tab);
    press(Qt::Key_Right);
    press(Qt::Key_Delete);
    EXPECT_EQ(done(), u"-hana -atlas "_s);
}

TEST_F(PeoplePickerTest, TypingInTheListUsesTheInputMethodFromTheFirstKey) {
    TestInputMethod letters;
    page->forceActiveFocus();
    press(Qt::Key_Down);
    letters.composeFromKey(u"ㄱ"_s);
    type(u"r"_s);
    letters.compose(u"기"_s);
    EXPECT_EQ(done(), u"?ㄱ ?기 "_s);
    letters.compose({});
    press(Qt::Key_Down);
    type(u"r"_s);
    EXPECT_EQ(done(), u"?ㄱ ?기 ? ?r "_s);
}
