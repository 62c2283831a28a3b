#include "ProfileEditor.h"

#include "Failure.h"

#include <QTextBoundaryFinder>

namespace {

constexpr int longestTickle = 20;

QString shortened(const QString& text) {
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, text);
    for (int count = 0; count < longestTickle; ++count)
        if (finder.toNextBoundary() < 0)
            return text;
    return text.left(finder.position());
}

} // namespace

ProfileEditor::ProfileEditor() {
    editing = None;
    const auto field = [this] { return ProfileField::Field(editing.value()); };
    hasChange.setBinding([this, field] {
        return editing != None &&
               ProfileField::normalized(field(), draft) != ProfileField::normalized(field(), original);
    });
    valid.setBinding([this, field] { return editing != None && !ProfileField::validation(field(), draft); });
    problem.setBinding([this, field] {
        const auto fault = editing == None ? std::nullopt : ProfileField::validation(field(), draft);
        return fault.value_or(saving.error.value());
    });
    length.setBinding([this, field] { return editing == None ? 0 : ProfileField::length(field(), draft); });
    draftChange = draft.addNotifier([this] {
        saving.error = QString();
        if (editing == Tickle)
            draft = shortened(draft);
    });
}

void ProfileEditor::start(Field field, const QString& value) {
    saving.error = QString();
    original = value;
    draft = field == Tickle ? shortened(value) : value;
    editing = field;
}

void ProfileEditor::cancelEdit() {
    editing = None;
    draft = QString();
    saving.error = QString();
}

void ProfileEditor::take(const PersonalProfile& profile) {
    bio = profile.bio.value_or(QString());
    tickleText = profile.tickleText.value_or(QString());
    loaded = true;
}

void ProfileEditor::load(const MacSession& session) {
    scope.start(read(session));
}

Task<> ProfileEditor::read(MacSession session) {
    loadFailure = QString();
    try {
        take(co_await personalProfile(session));
    } catch (const std::exception&) {
        loadFailure = tr("Couldn’t load profile.");
    }
}

void ProfileEditor::save(Store store) {
    if (valid && hasChange)
        saving.begin([this, store = std::move(store)]() -> Task<> {
            co_await store(ProfileField::Field(editing.value()), draft);
            cancelEdit();
        });
}

#include "moc_ProfileEditor.cpp"
