#include "ProfileEditor.h"

#include "Characters.h"
#include "Failure.h"

namespace {

constexpr int maxTickleLength = 20;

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
    draft.onChange(this, [this] {
        saving.error = QString();
        if (editing == Tickle)
            draft = firstCharacters(draft, maxTickleLength);
    });
}

void ProfileEditor::start(Field field, const QString& value) {
    saving.error = QString();
    original = value;
    draft = field == Tickle ? firstCharacters(value, maxTickleLength) : value;
    editing = field;
}

void ProfileEditor::cancelEdit() {
    editing = None;
    draft = QString();
    saving.error = QString();
}

void ProfileEditor::setProfile(const PersonalProfile& profile) {
    bio = profile.bio.value_or(QString());
    tickleText = profile.tickleText.value_or(QString());
    loaded = true;
}

void ProfileEditor::load(const Session& session) {
    scope.start(read(session));
}

Task<> ProfileEditor::read(Session session) {
    loadFailure = QString();
    try {
        setProfile(co_await personalProfile(session));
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
