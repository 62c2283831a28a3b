#pragma once

#include "AppStateViewModel.h"
#include "AsyncAction.h"
#include "ViewModel.h"

/// Returns the user's invitation link. If `replacing` is set, the service first replaces that link.
Task<QUrl> personalContactLink(Session session, std::optional<QUrl> replacing = std::nullopt);

/// The link by which others connect with the user, and its QR code.
class ProfileCodeModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Set once.
    OBSERVED(AppStateViewModel*, app)
    /// Empty while the link is being loaded.
    DERIVED(QString, link)
    DERIVED(bool, copied)
    DERIVED(bool, failed)
    /// Saves the QR code as a picture.
    ASYNC_ACTION(saving)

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
