#pragma once

#include "ProfileField.h"
#include "VynConnectors.h"
#include "VynContacts.h"

#include <QPointer>

struct APIRequest;

/// The user's agents in the info panel, and the changes that can be made there. At most one agent is open.
class VynInfoModel : public QObject, public std::enable_shared_from_this<VynInfoModel> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the panel.")
    DERIVED(bool, loaded)
    /// Whether the agents are being loaded or changed. Meanwhile, no other load or change can start.
    DERIVED(bool, busy)
    /// Why the agents couldn't be loaded or the main one couldn't be changed, or empty.
    DERIVED(QString, error)
    /// Whether the panel shows a single agent instead of a list.
    Q_PROPERTY(bool single READ isSingle CONSTANT)
    /// Whether an agent is open, even if it isn't loaded.
    DERIVED(bool, open)
    /// The open agent. Its id is empty if none is open, or while it isn't loaded.
    DERIVED(ManagedVyn, vyn)
    /// Whether the main agent can be changed from here: see `mainChoices`.
    DERIVED(bool, offersMain)
    /// The contacts and connectors of the open agent, or null.
    DERIVED(VynContacts*, contacts)
    DERIVED(VynConnectors*, connectors)

public:
    /// If `source` is given, only that agent can be open. Use `makeSharedDeletedLater`: tasks keep the object
    /// alive, so that a change completes even if the panel has closed.
    VynInfoModel(Session session, std::optional<VynIdentity> source);

    const Session session;
    const std::optional<VynIdentity> source;
    ObservedValue<std::vector<ManagedVyn>> vyns;
    /// The page that shows errors. Once it is closed, they are shown in the window in use.
    QPointer<const QObject> page;

    bool isSingle() const { return source.has_value(); }

    /// Opens an agent. An empty id closes the open one.
    Q_INVOKABLE void select(const QString& id);
    Q_INVOKABLE void startReload() { scope.start(reload()); }
    /// Repeats the action that has caused `error`.
    Q_INVOKABLE void retry() { scope.start(repeatFailed()); }
    Q_INVOKABLE void startMakingMain(const QString& id) { scope.start(makeMain(id)); }

    /// Loads the agents. Sets `error` instead of throwing.
    Task<> reload();
    /// Loads the contacts and connectors of the open agent in advance.
    Task<> prepareAccess();

    /// Returns the agents that can become the main one: the open agent, or all others if it is the main one
    /// already.
    std::vector<ManagedVyn> mainChoices() const;
    /// Makes this agent the main one. Sets `error` instead of throwing.
    Task<> makeMain(QString id);

    // These throw unless the service has confirmed the change.
    Task<> setVisibility(int visibility);
    /// `account` is the id of the agent that is being edited. Throws if another one is open.
    Task<> save(ProfileField::Field field, QString text, QString account);
    Task<> upload(QByteArray photo, QString account);

Q_SIGNALS:
    /// Emitted when the person has made another agent the main one.
    void mainChanged();

private:
    using Holds = std::function<bool(const ManagedVyn::Profile&)>;

    bool canBecomeMain(const QString& id) const;
    Task<> repeatFailed();
    void openAccess();
    void closeAccess();
    void checkOpen(const QString& account) const;
    Task<> update(APIRequest request, Holds holds);
    Task<> send(APIRequest request, Holds holds);
    /// Reloads the inbox and the agent's chat, which show its name and picture.
    Task<> refreshChat(std::optional<QString> chat);
    Task<std::optional<ManagedVyn::Profile>> profileNow(QString account) const;

    ObservedValue<QString> selected;
    /// The id of the agent that couldn't become the main one; empty if `error` has another cause.
    QString refused;
    std::shared_ptr<VynContacts> ownContacts;
    std::shared_ptr<VynConnectors> ownConnectors;
    TaskScope scope;
};
