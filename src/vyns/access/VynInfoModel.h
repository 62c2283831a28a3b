#pragma once

#include "ProfileField.h"
#include "VynConnectors.h"
#include "VynContacts.h"

#include <QPointer>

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
    /// Only one agent can be open here.
    Q_PROPERTY(bool single READ isSingle CONSTANT)
    /// One is open, also while it is not known.
    DERIVED(bool, open)
    /// The open agent; without an id while it is not known.
    DERIVED(ManagedVyn, vyn)
    /// Another agent can become the main one, or this one.
    DERIVED(bool, offersMain)
    /// What the open agent's pages show; null without one.
    DERIVED(VynContacts*, contacts)
    DERIVED(VynConnectors*, connectors)

public:
    /// With a source only that agent can be open. Use `makeForViews`: the tasks hold it, so that a change
    /// ends although the panel has closed.
    VynInfoModel(Session session, std::optional<VynIdentity> source);

    const Session session;
    const std::optional<VynIdentity> source;
    ObservedValue<std::vector<ManagedVyn>> vyns;
    /// Shows it. What fails once that has gone is told wherever the person is.
    QPointer<const QObject> page;

    bool isSingle() const { return source.has_value(); }

    /// Opens that agent; without an id none is open.
    Q_INVOKABLE void select(const QString& id);
    Q_INVOKABLE void startReload() { scope.start(reload()); }
    /// Does once more what `error` tells of.
    Q_INVOKABLE void retry();
    Q_INVOKABLE void startMakingMain(const QString& id) { scope.start(makeMain(id)); }

    /// Reads the agents. It never fails: see `error`.
    Task<> reload();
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

Q_SIGNALS:
    /// There is another main agent, as the person wished.
    void mainChanged();

private:
    using Holds = std::function<bool(const ManagedVyn::Profile&)>;

    bool canBecomeMain(const QString& id) const;
    void openAccess();
    void closeAccess();
    void checkOpen(const QString& account) const;
    Task<> update(APIRequest request, Holds holds);
    Task<> send(APIRequest request, Holds holds);
    /// Its chat and the list of chats show the agent as it is now.
    Task<> refreshChat(std::optional<QString> chat);
    Task<std::optional<ManagedVyn::Profile>> profileNow(QString account) const;

    ObservedValue<QString> selected;
    /// It should have become the main one when `error` came; empty when that tells of something else.
    QString refused;
    std::shared_ptr<VynContacts> ownContacts;
    std::shared_ptr<VynConnectors> ownConnectors;
    TaskScope scope;
};
