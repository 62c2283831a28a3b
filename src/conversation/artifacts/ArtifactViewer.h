#pragma once

#include "ArtifactLink.h"
#include "ArtifactSubmission.h"
#include "ChatArtifact.h"
#include "CoalescedReload.h"
#include "Log.h"
#include "Observed.h"
#include "Task.h"

#include <QJsonObject>
#include <QStringList>
#include <QtQml/qqmlregistration.h>

class Conversation;
struct ChatEvent;

/// An open artifact. It loads the page and the list of the chat's artifacts, looks for newer versions, and
/// sends the page's actions to the chat after the person has confirmed them.
class ArtifactViewer : public QObject, public std::enable_shared_from_this<ArtifactViewer> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created by ArtifactWindow.")
    DERIVED(QString, title)
    /// The titles of all artifacts of the chat.
    DERIVED(QStringList, choices)
    /// The index of the current artifact in `choices`, or -1.
    DERIVED(int, choice)
    DERIVED(bool, loaded)
    DERIVED(bool, hasUpdate)
    /// A short error message, or empty.
    DERIVED(QString, error)
    /// The artifact, the chat or the page has ended. The viewer does nothing any more.
    DERIVED(bool, invalidated)

    // The action that the person has to agree to
    DERIVED(bool, reviewing)
    DERIVED(bool, sending)
    DERIVED(QString, question)
    /// The complete `question` for views that have to truncate it, in pieces like `details`.
    DERIVED(QStringList, wholeQuestion)
    DERIVED(QString, audience)
    /// The data of the action, in pieces that are short enough to be shown by one text item each.
    DERIVED(QStringList, details)

public:
    /// Tasks run in `scope`, so that they finish even if the window has been closed.
    ArtifactViewer(ArtifactLink link, std::shared_ptr<Conversation> conversation, TaskScope& scope);
    ~ArtifactViewer() override;

    Q_INVOKABLE void choose(int choice);
    /// Loads the current version of the artifact.
    Q_INVOKABLE void reload() { select(link); }
    Q_INVOKABLE void checkForUpdate();
    /// Rejects the action.
    Q_INVOKABLE void cancel();
    Q_INVOKABLE void submit();
    Q_INVOKABLE void invalidate();

    void select(const ArtifactLink& next);
    void receive(const ChatEvent& event);
    /// Handles a message from the page.
    void receive(const QJsonObject& message);

    const std::shared_ptr<Conversation> conversation;
    ArtifactLink link;
    ObservedValue<std::optional<ChatArtifact>> document;

Q_SIGNALS:
    /// Emitted with the reply to an action of the page.
    void replied(const QJsonObject& packet);

private:
    bool available() const;
    QString path() const;
    void startLoading();
    Task<> load();
    Task<ChatArtifact> fetch(QUuid id);
    /// Keeps the viewer alive, unlike `checks` itself.
    Task<> check() { co_await checks.now(); }
    Task<> fetchUpdate();
    int placeOf(QUuid id) const;
    Task<> send(ChatArtifact artifact, ArtifactSubmission action);
    std::optional<QString> savedMessage(const ArtifactSubmission& action) const;
    Task<> withdraw();
    void drop();
    void deliver(const QString& action, const QString& key, const QJsonValue& value);

    TaskScope& scope;
    Log log{"ChatArtifact"};
    ObservedValue<std::vector<ArtifactLink>> links;
    ObservedValue<std::optional<ArtifactSubmission>> pending;
    /// The pending action has been sent, so the service may have saved it even if there was an error.
    bool tried = false;
    RunningTask loading;
    CoalescedReload checks{[this] { return fetchUpdate(); }};
};
