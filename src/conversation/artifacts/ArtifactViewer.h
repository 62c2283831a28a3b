#pragma once

#include "ArtifactLink.h"
#include "ArtifactSubmission.h"
#include "ChatArtifact.h"
#include "Log.h"
#include "Observed.h"
#include "Task.h"

#include <QJsonObject>
#include <QStringList>
#include <QtQml/qqmlregistration.h>

class Conversation;
struct ChatEvent;

/// An open artifact: loads it and what else the chat has of its kind, learns of newer versions, and sends
/// what its page posts into the chat once the person has agreed. It ends when the artifact, the chat or the
/// page does.
class ArtifactViewer : public QObject, public std::enable_shared_from_this<ArtifactViewer> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with its window.")
    DERIVED(QString, title)
    /// The titles of all artifacts of the chat.
    DERIVED(QStringList, choices)
    /// Which of them is this one, loaded or not; -1 for none.
    DERIVED(int, choice)
    /// There is a page to run.
    DERIVED(bool, loaded)
    DERIVED(bool, hasUpdate)
    /// The one sentence about what went wrong; empty for none.
    DERIVED(QString, error)
    /// This viewer is finished.
    DERIVED(bool, invalidated)

    // The action that the person has to agree to
    DERIVED(bool, reviewing)
    DERIVED(bool, sending)
    DERIVED(QString, question)
    /// The same for where it has no room, in pieces like the details.
    DERIVED(QStringList, wholeQuestion)
    DERIVED(QString, audience)
    /// What it sends, in pieces of which each can be shown at once.
    DERIVED(QStringList, details)

public:
    /// What it does runs in that scope, and so ends although the window has closed.
    ArtifactViewer(ArtifactLink link, std::shared_ptr<Conversation> room, TaskScope& scope);
    ~ArtifactViewer() override;

    Q_INVOKABLE void choose(int choice);
    /// The same artifact, as it is now.
    Q_INVOKABLE void reload() { select(link); }
    Q_INVOKABLE void checkForUpdate();
    /// The person does not agree.
    Q_INVOKABLE void cancel();
    Q_INVOKABLE void submit();
    Q_INVOKABLE void invalidate();

    void select(const ArtifactLink& next);
    void receive(const ChatEvent& event);
    /// What the page posts.
    void receive(const QJsonObject& message);

    const std::shared_ptr<Conversation> room;
    ArtifactLink link;
    ObservedValue<std::optional<ChatArtifact>> document;

Q_SIGNALS:
    /// The answer to something that the page has posted.
    void replied(const QJsonObject& packet);

private:
    bool available() const;
    QString path() const;
    void startLoading();
    Task<> load();
    Task<ChatArtifact> fetch(QUuid id);
    Task<> lookForUpdate(ChatArtifact shown);
    int placeOf(QUuid id) const;
    Task<> send(ChatArtifact artifact, ArtifactSubmission action);
    Task<> withdraw();
    void drop();
    void deliver(const QString& action, const QString& key, const QJsonValue& value);

    TaskScope& scope;
    Log log{"ChatArtifact"};
    ObservedValue<std::vector<ArtifactLink>> links;
    ObservedValue<std::optional<ArtifactSubmission>> pending;
    /// The pending action was sent once, and failed.
    bool tried = false;
    RunningTask loading;
    RunningTask checking;
};
