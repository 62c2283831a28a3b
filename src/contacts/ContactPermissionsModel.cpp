#include "ContactPermissionsModel.h"

void ContactPermissionsModel::begin() {
    available.setBinding([this] { return preferences().has_value(); });
    hasLevel.setBinding([this] {
        const auto person = directory->selected.value();
        return person && person->kind == u"person";
    });
    level.setBinding([this] {
        const auto known = preferences();
        return known ? int(known->sharingLevel) : 0;
    });
    levelDetail.setBinding([this] { return detailOf(ContactSharingLevel(level.value())); });
    values.setBinding([this] {
        const auto known = preferences();
        QVariantList values;
        for (const auto setting : contactSettings)
            values.append(known && (*known)[setting]);
        return values;
    });
}

QStringList ContactPermissionsModel::levels() {
    QStringList levels;
    for (const auto level : contactSharingLevels)
        levels.append(titleOf(level));
    return levels;
}

QStringList ContactPermissionsModel::levelDetails() {
    QStringList details;
    for (const auto level : contactSharingLevels)
        details.append(detailOf(level));
    return details;
}

QStringList ContactPermissionsModel::settings() {
    QStringList settings;
    for (const auto setting : contactSettings)
        settings.append(titleOf(setting));
    return settings;
}

std::optional<ContactPreferences> ContactPermissionsModel::preferences() const {
    const auto person = directory->selected.value();
    if (!person)
        return std::nullopt;
    const auto& known = directory->preferences.value();
    const auto found = known.find(person->id);
    return found == known.end() ? std::nullopt : std::optional(found->second);
}

void ContactPermissionsModel::retry() {
    scope.start(directory->refreshPreferences());
}

void ContactPermissionsModel::chooseLevel(int level) {
    directory->start(ContactEdit(ContactSharingLevel(level)), directory->selectedID);
}

void ContactPermissionsModel::changeSetting(int setting, bool on) {
    directory->start(ContactEdit(ContactSetting(setting), on), directory->selectedID);
}

#include "moc_ContactPermissionsModel.cpp"
