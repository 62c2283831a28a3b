#pragma once

#include "TypedNumber.h"
#include "VaultItem.h"

struct APIRequest;

/// A record while it is written.
struct VaultDraft {
    /// A new one.
    explicit VaultDraft(VaultKind kind);
    explicit VaultDraft(const VaultItem& item);

    /// None for a new one.
    std::optional<QString> id;
    VaultKind kind;
    QString title;
    QString details;
    /// By the ids of fields, as they are typed.
    std::map<QString, QString> values;
    bool operator==(const VaultDraft&) const = default;

    /// Whether a person would say that they differ: a field that was emptied again tells nothing.
    bool differsFrom(const VaultDraft& other) const;
    /// What is saved is what this record has.
    bool isKeptAs(const VaultItem& item) const;
    /// Why it can't be saved; empty for no reason.
    QString validation() const;
    /// Throws when it can't be saved.
    APIRequest request() const;

private:
    QString name() const { return title.trimmed(); }
    QString value(const QString& field) const;
    /// Without the blanks around it.
    QString text(const QString& field) const { return value(field).trimmed(); }
    /// That of the card, as it is sent.
    QString number() const;
    QStringList expiry() const { return typedNumber(text("expiry")).split('/'); }
};
