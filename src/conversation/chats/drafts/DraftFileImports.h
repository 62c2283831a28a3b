#pragma once

#include "Attachment.h"
#include "Observed.h"
#include "Task.h"

#include <variant>

class ChatDraft;
class Conversation;

/// Brings files and pictures into a chat's draft, one after the other. The draft gets copies, which stay when
/// the originals go.
class DraftFileImports {
public:
    /// Makes a file of the program's own, see `NewAttachment`. Throws what to tell the person.
    using Load = std::function<Task<Attachment>()>;

    DraftFileImports(ChatDraft& draft, TaskScope& scope);
    /// The chat that is worked for.
    std::weak_ptr<const Conversation> weak_from_this() const;

    QProperty<bool> running;

    /// Files that the draft has already are passed over.
    void add(const QList<QUrl>& files);
    /// Those that were dropped where the chat isn't open. A group is asked first whether the person may still
    /// write there.
    void addUnseen(const QList<QUrl>& files);
    /// What has to be made or fetched.
    void add(Load load);
    /// The picture that the clipboard holds now.
    void paste();
    /// What is in the draft already stays there.
    void stop();

private:
    struct PostingCheck {};
    using Source = std::variant<QUrl, Load, PostingCheck>;

    bool isKnown(const QUrl& file) const;
    void start(Source source);
    Task<> run();
    Task<> import(Source source);

    ChatDraft& draft;
    std::vector<Source> pending;
    RunningTask task;
    TaskScope& scope;
};
