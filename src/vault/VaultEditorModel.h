#pragma once

#include "RowModel.h"
#include "VaultStore.h"
#include "ViewModel.h"

/// The form in which a record of the vault is written.
class VaultEditorModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    /// What the person is asked before it is done.
    enum Confirmation { None, Discard, Delete };
    Q_ENUM(Confirmation)

    struct Entry {
        QString key;
        QString label;
        bool optional = false;
        bool secret = false;
        /// Nobody can read it.
        bool hidden = false;
        /// It has room for several lines.
        bool tall = false;
        QString text;
        bool operator==(const Entry&) const = default;
    };
    using Entries = RowModel<Entry, &Entry::key>;

    // With a draft. It stays as it is.
    OBSERVED(VaultStore*, store)
    ROWS(Entries, entries)
    /// The service has it already.
    DERIVED(bool, existing)
    DERIVED(bool, changed)
    DERIVED(int, confirmation)
    /// What is wrong with the entries, once the person has tried to save them; empty for nothing.
    DERIVED(QString, problem)

public:
    Q_INVOKABLE void write(const QString& key, const QString& text);
    /// Shows a secret, or hides it again.
    Q_INVOKABLE void toggle(const QString& key);

    Q_INVOKABLE void save();
    /// Asks first when there is something to lose.
    Q_INVOKABLE void cancel();
    Q_INVOKABLE void discard();
    Q_INVOKABLE void askToRemove() { confirmation = Delete; }
    Q_INVOKABLE void remove();
    /// The answer to a question is no.
    Q_INVOKABLE void goOn() { confirmation = None; }

protected:
    void begin() override;

private:
    void update();
    /// As the service has the record.
    VaultDraft original() const;

    QProperty<std::set<QString>> revealed;
    QProperty<bool> tried{false};
    std::vector<QPropertyNotifier> changes;
};
BOOST_DESCRIBE_STRUCT(VaultEditorModel::Entry, (), (key, label, optional, secret, hidden, tall, text))
