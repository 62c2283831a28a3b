#pragma once

#include "AppStateViewModel.h"

#include <QQmlParserStatus>

struct PublicProfilePreview;

/// The own profile as anyone sees it.
class PublicProfileModel : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
    QML_ELEMENT
    // It stays as it is.
    OBSERVED(AppStateViewModel*, app)
    DERIVED(bool, loaded)
    DERIVED(QString, name)
    DERIVED(QString, username)
    DERIVED(QString, photo)
    DERIVED(bool, showsVynBadge)
    DERIVED(QString, bio)
    /// The profile's address; empty where it has none.
    DERIVED(QString, link)
    /// There is no public profile.
    DERIVED(bool, unavailable)
    DERIVED(bool, failed)

public:
    Q_INVOKABLE void load();

protected:
    void classBegin() override {}
    void componentComplete() override { load(); }

private:
    Task<> read(MacSession session);
    void take(const PublicProfilePreview& profile);

    TaskScope scope;
};
