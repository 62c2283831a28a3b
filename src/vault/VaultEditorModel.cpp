#include "VaultEditorModel.h"

#include <algorithm>

namespace {

const auto titleKey = QStringLiteral("title");
const auto detailsKey = QStringLiteral("details");

} // namespace

void VaultEditorModel::begin() {
    problem.setBinding([this] {
        const auto& draft = store->draft.value();
        return tried && draft && confirmation == None ? draft->validation() : QString();
    });
    store->draft.onChange(this, &VaultEditorModel::update);
    store->items.onChange(this, &VaultEditorModel::update);
    revealed.onChange(this, &VaultEditorModel::update);
    update();
}

VaultDraft VaultEditorModel::original() const {
    const auto& draft = *store->draft.value();
    const auto& items = store->items.value();
    const auto known = std::ranges::find(items, draft.id.value_or(QString()), &VaultItem::id);
    return known == items.end() ? VaultDraft(draft.kind) : VaultDraft(*known);
}

void VaultEditorModel::update() {
    const auto& draft = store->draft.value();
    // The form is about to close, because the record was saved or deleted, the changes were discarded, or the
    // vault was locked.
    if (!draft)
        return;
    existing = draft->id.has_value();
    changed = draft->differsFrom(original());

    auto fields = vaultFields(draft->kind);
    fields.insert(fields.begin(), {.id = titleKey, .label = tr("Nickname"), .required = true});
    fields.push_back({.id = detailsKey, .label = tr("Additional details"), .secret = true});
    std::vector<Entry> shown;
    for (const auto& field : fields) {
        const auto value = draft->values.find(field.id);
        shown.push_back({.key = field.id,
                         .label = field.label,
                         .optional = !field.required,
                         .secret = field.secret,
                         .hidden = field.secret && !revealed.value().contains(field.id),
                         .tall = field.id == detailsKey || field.id == u"websites",
                         .text = field.id == titleKey           ? draft->title
                                 : field.id == detailsKey       ? draft->details
                                 : value == draft->values.end() ? QString()
                                                                : value->second});
    }
    entries.set(std::move(shown));
}

void VaultEditorModel::write(const QString& key, const QString& text) {
    // The vault may just have been locked.
    if (!store->draft.value())
        return;
    auto draft = *store->draft.value();
    (key == titleKey ? draft.title : key == detailsKey ? draft.details : draft.values[key]) = text;
    store->draft = std::move(draft);
}

void VaultEditorModel::toggle(const QString& key) {
    auto shown = revealed.value();
    if (shown.erase(key) == 0)
        shown.insert(key);
    revealed = std::move(shown);
}

void VaultEditorModel::save() {
    confirmation = None;
    tried = true;
    if (problem.value().isEmpty())
        store->startSaving();
}

void VaultEditorModel::cancel() {
    if (changed)
        confirmation = Discard;
    else
        discard();
}

void VaultEditorModel::discard() {
    // After an error, the record may have been saved nevertheless, so reload the list to show it.
    const bool isUnsure = !store->error.value().isEmpty();
    store->draft = std::nullopt;
    store->error = QString();
    if (isUnsure)
        store->startReloading();
}

void VaultEditorModel::remove() {
    confirmation = None;
    store->startRemoving();
}

#include "moc_VaultEditorModel.cpp"
