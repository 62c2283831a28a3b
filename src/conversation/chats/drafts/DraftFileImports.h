#pragma once

#include "Attachment.h"
#include "Observed.h"
#include "Task.h"

#include <variant>

class ChatDraft;
class Conversation;

/// Adds files and pictures to a chat's draft, one after the other. The draft uses copies, so that the
/// originals may be deleted.
class DraftFileImports {
public:
    /// Creates a file that belongs to the program: see `NewAttachment`. Throws an error message for the
    /// person.
    using Load = std::function<Task<Attachment>()>;

    DraftFileImports(ChatDraft& draft, TaskScope& scope);
    /// Keeps the chat alive while files are being added.
    std::weak_ptr<const Conversation> weak_from_this() const;

    QProperty<bool> running;

    /// Ignores files that are already part of the draft.
    void add(const QList<QUrl>& files);
    /// Adds files that were dropped on a chat which isn't open. For a group, this first checks with the
    /// service whether the person may still write there.
    void addUnseen(const QList<QUrl>& files);
    /// For files that have to be created or downloaded.
    void add(Load load);
    /// Adds the picture that is in the clipboard now.
    void paste();
    /// Files that have already been added stay in the draft.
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
