#pragma once

#include "AppStateViewModel.h"
#include "Attempt.h"
#include "ViewModel.h"

/// The address of the user's invitation. With an old one, the service replaces it by a new one.
Task<QUrl> personalContactLink(Session session, std::optional<QUrl> replacing = std::nullopt);

/// The link by which others connect with the user, and its QR code.
class ProfileCodeModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // It stays as it is.
    OBSERVED(AppStateViewModel*, app)
    /// Empty while it is being read.
    DERIVED(QString, link)
    DERIVED(bool, copied)
    DERIVED(bool, failed)
    /// The code, as a picture.
    ATTEMPT(saving)

public:
    Q_INVOKABLE void load() { fetch({}); }
    Q_INVOKABLE void replace() { fetch(QUrl(link)); }
    Q_INVOKABLE void copy();
    Q_INVOKABLE void save();

protected:
    void begin() override { load(); }

private:
    void fetch(std::optional<QUrl> replacing);
    Task<> read(Session session, std::optional<QUrl> replacing);

    TaskScope scope;
};
