#pragma once

#include "Attachment.h"
#include "Observed.h"
#include "Task.h"

#include <QImage>
#include <variant>

class ChatDraft;
class Conversation;

/// Brings files and pictures into a chat's draft, one after the other. The draft gets copies, which stay when
/// the originals go.
class DraftFileImports {
public:
    DraftFileImports(ChatDraft& draft, TaskScope& scope);
    /// The chat that is worked for.
    std::weak_ptr<const Conversation> weak_from_this() const;

    QProperty<bool> running;

    /// Files that the draft has already are passed over.
    void add(const QList<QUrl>& files);
    void add(const QImage& picture);

private:
    using Source = std::variant<QUrl, QImage>;

    bool isAllowed() const;
    bool isKnown(const QUrl& file) const;
    void add(Source source);
    Task<> run();
    Task<> import(Source source);

    ChatDraft& draft;
    std::vector<Source> pending;
    TaskScope& scope;
};
