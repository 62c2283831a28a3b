#pragma once

#include "TypedNumber.h"
#include "VaultItem.h"

struct APIRequest;

/// A record of the vault that is being edited.
struct VaultDraft {
    /// Creates an empty draft for a new record.
    explicit VaultDraft(VaultKind kind);
    explicit VaultDraft(const VaultItem& item);

    /// Absent for a new record.
    std::optional<QString> id;
    VaultKind kind;
    QString title;
    QString details;
    /// The texts as they were typed, by the ids of their fields.
    std::map<QString, QString> values;
    bool operator==(const VaultDraft&) const = default;

    /// Returns whether the user would see a difference. An empty field is the same as a missing one.
    bool differsFrom(const VaultDraft& other) const;
    /// Returns whether `item` contains what this draft would save.
    bool isSavedIn(const VaultItem& item) const;
    /// Returns why the draft can't be saved, or empty.
    QString validation() const;
    /// Returns the request to save the draft. Throws if it can't be saved.
    APIRequest request() const;

private:
    QString name() const { return title.trimmed(); }
    QString value(const QString& field) const;
    /// Returns the value without surrounding spaces.
    QString text(const QString& field) const { return value(field).trimmed(); }
    /// Returns the card number as it is sent, without spaces and hyphens.
    QString number() const;
    QStringList expiry() const { return typedNumber(text("expiry")).split('/'); }
};
