#pragma once

#include "RowModel.h"
#include "VaultStore.h"
#include "ViewModel.h"

/// The state of the form for a record.
class VaultEditorModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    /// The question that is shown in the form.
    enum Confirmation { None, Discard, Delete };
    Q_ENUM(Confirmation)

    struct Entry {
        QString key;
        QString label;
        bool optional = false;
        bool secret = false;
        /// The text is masked.
        bool hidden = false;
        /// The field has several lines.
        bool tall = false;
        QString text;
        bool operator==(const Entry&) const = default;
    };
    using Entries = RowModel<Entry, &Entry::key>;

    // Set once, while `VaultStore::draft` is set.
    OBSERVED(VaultStore*, store)
    ROWS(Entries, entries)
    /// The record has been saved before.
    DERIVED(bool, existing)
    DERIVED(bool, changed)
    DERIVED(int, confirmation)
    /// Why the entries can't be saved, once the user has tried it; otherwise empty.
    DERIVED(QString, problem)

public:
    Q_INVOKABLE void write(const QString& key, const QString& text);
    /// Shows or hides a secret text.
    Q_INVOKABLE void toggle(const QString& key);

    Q_INVOKABLE void save();
    /// Closes the form, but asks first if there are unsaved changes.
    Q_INVOKABLE void cancel();
    Q_INVOKABLE void discard();
    Q_INVOKABLE void askToRemove() { confirmation = Delete; }
    Q_INVOKABLE void remove();
    /// Closes the question without doing anything.
    Q_INVOKABLE void dismissConfirmation() { confirmation = None; }

protected:
    void begin() override;

private:
    void update();
    /// Returns the saved record, or an empty draft if the record is new.
    VaultDraft original() const;

    ObservedValue<std::set<QString>> revealed;
    ObservedValue<bool> tried{false};
};
BOOST_DESCRIBE_STRUCT(VaultEditorModel::Entry, (), (key, label, optional, secret, hidden, tall, text))
