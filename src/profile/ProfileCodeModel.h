#pragma once

#include "AppStateViewModel.h"

#include <QQmlParserStatus>

/// The address of the user's invitation. With an old one, the service replaces it by a new one.
Task<QUrl> personalContactLink(MacSession session, std::optional<QUrl> replacing = std::nullopt);

/// The link by which others connect with the user, and its QR code.
class ProfileCodeModel : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
    QML_ELEMENT
    // It stays as it is.
    OBSERVED(AppStateViewModel*, app)
    /// Empty while it is being read.
    DERIVED(QString, link)
    DERIVED(bool, copied)
    DERIVED(bool, failed)
    /// Why the code could not be saved.
    DERIVED(QString, saveError)

public:
    Q_INVOKABLE void load() { begin({}); }
    Q_INVOKABLE void replace() { begin(QUrl(link)); }
    Q_INVOKABLE void copy();
    Q_INVOKABLE void save();

protected:
    void classBegin() override {}
    void componentComplete() override { load(); }

private:
    void begin(std::optional<QUrl> replacing);
    Task<> read(MacSession session, std::optional<QUrl> replacing);
    Task<> saveCode();

    TaskScope scope;
};
