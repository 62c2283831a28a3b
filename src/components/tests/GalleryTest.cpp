#include "PersonChoice.h"
#include "ViewTest.h"

#include <QDir>
#include <QFileInfo>
#include <QLocale>

using namespace Qt::StringLiterals;

namespace {

std::vector<PersonChoice> samplePeople() {
    return {
        {.key = u"a"_s,
         .name = u"Atlas"_s,
         .showsVynBadge = true,
         .section = u"Your Vyns"_s,
         .checked = true},
        {.key = u"l"_s, .name = u"Ledger"_s, .showsVynBadge = true, .section = u"Your Vyns"_s},
        {.key = u"h"_s, .name = u"Hana Ito"_s, .subtitle = u"@hana"_s, .section = u"Contacts"_s},
        {.key = u"m"_s, .name = u"Maya Lindqvist"_s, .section = u"Contacts"_s, .checked = true},
        {.key = u"s"_s,
         .name = u"Scout"_s,
         .section = u"Contacts"_s,
         .available = false,
         .reason = u"Only the creator can add a Vyn to a group."_s},
        {.key = u"t"_s, .name = u"Tomás Rey"_s, .section = u"Contacts"_s, .checked = true},
        {.key = u"o"_s, .name = u"Oskar Brandt"_s, .section = u"Contacts"_s, .checked = true},
    };
}

} // namespace

/// Every control in every state, in both themes.
class GalleryTest : public ViewTest, public testing::WithParamInterface<const char*> {
protected:
    GalleryTest() { QLocale::setDefault(QLocale(QLocale::English, QLocale::UnitedStates)); }
    ~GalleryTest() override { QLocale::setDefault(QLocale::c()); }

    void showSheet(const QString& name, QVariantMap properties) {
        properties.insert(u"dark"_s, GetParam() == QByteArrayView("dark"));
        showFile(QUrl::fromLocalFile(QFileInfo(SAMPLES).absoluteDir().filePath(name + u".qml"_s)),
                 properties);
    }

    void keep(const QString& name) {
        EXPECT_FALSE(picture().isNull());
        save(u"%1-%2"_s.arg(name, QLatin1String(GetParam())));
    }
};

TEST_P(GalleryTest, ShowsEveryControl) {
    showSheet(u"Gallery"_s, {});
    hover(find(u"hovered"_s));
    find(u"focused"_s)->forceActiveFocus(Qt::TabFocusReason);
    keep(u"controls"_s);
}

TEST_P(GalleryTest, ShowsTheComponentsOfPages) {
    const auto everybody = samplePeople();
    PeopleRows people;
    people.set(everybody);
    PeopleRows chosen;
    std::vector<PersonChoice> checked;
    std::ranges::copy_if(everybody, std::back_inserter(checked), &PersonChoice::checked);
    chosen.set(checked);
    showSheet(u"PagesGallery"_s, {{u"people"_s, QVariant::fromValue<RowModelBase*>(&people)},
                                  {u"chosen"_s, QVariant::fromValue<RowModelBase*>(&chosen)}});
    find(u"date"_s)->forceActiveFocus(Qt::TabFocusReason);
    keep(u"pages"_s);
    click(find(u"members"_s));
    keep(u"pushed"_s);
}

INSTANTIATE_TEST_SUITE_P(Themes, GalleryTest, testing::Values("light", "dark"));
