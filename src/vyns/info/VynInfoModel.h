#pragma once

#include "ProfileField.h"
#include "VynConnectors.h"
#include "VynContacts.h"

struct APIRequest;

/// The user's agents as their panel knows them, and all that it changes of them. One at a time is open.
class VynInfoModel : public QObject, public std::enable_shared_from_this<VynInfoModel> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the panel.")
    /// The agents are known.
    DERIVED(bool, loaded)
    /// They are being read, or one of them is being changed. Nothing else begins meanwhile.
    DERIVED(bool, busy)
    /// Why the agents are not known, or the main one could not be changed; empty for no reason.
    DERIVED(QString, error)
    /// The open agent; without an id while there is none.
    DERIVED(ManagedVyn, vyn)
    /// What the open agent's pages show; null without one.
    DERIVED(VynContacts*, contacts)
    DERIVED(VynConnectors*, connectors)

public:
    /// With a source only that agent can be open. Use `makeForViews`: the tasks hold it, so that a change
    /// ends although the panel has closed.
    VynInfoModel(MacSession session, std::optional<VynIdentity> source);

    const MacSession session;
    const std::optional<VynIdentity> source;
    ObservedValue<std::vector<ManagedVyn>> vyns;

    /// Reads the agents. It never fails: see `error`.
    Task<> reload();
    /// Opens that agent; without an id none is open.
    void select(const QString& id);
    /// Reads ahead what the open agent's pages show.
    Task<> prepareAccess();

    /// Which agents can become the main one from here: the open one, or all others when it is that already.
    std::vector<ManagedVyn> mainChoices() const;
    /// It never fails: see `error`.
    Task<> makeMain(QString id);

    // They throw unless the service has confirmed the change.
    Task<> setVisibility(int visibility);
    /// `account` is the one that the person has in view.
    Task<> save(ProfileField::Field field, QString text, QString account);
    Task<> upload(QByteArray photo, QString account);

private:
    using Holds = std::function<bool(const ManagedVyn::Profile&)>;

    void openAccess();
    void closeAccess();
    void checkOpen(const QString& account) const;
    Task<> update(APIRequest request, Holds holds);
    Task<std::optional<ManagedVyn::Profile>> profileNow(QString account) const;

    ObservedValue<QString> selected;
    std::shared_ptr<VynContacts> ownContacts;
    std::shared_ptr<VynConnectors> ownConnectors;
};
