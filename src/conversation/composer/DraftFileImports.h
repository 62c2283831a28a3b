#pragma once

#include "Attachment.h"
#include "Observed.h"
#include "Task.h"

#include <QImage>
#include <functional>
#include <variant>

class Conversation;

/// Brings files and pictures into a chat's draft, one after the other. The draft gets copies, which stay when
/// the originals go.
class DraftFileImports {
public:
    explicit DraftFileImports(Conversation& room)
        : room(room) {}

    QProperty<bool> running;
    /// `running` has changed.
    std::function<void()> didChange;

    /// Files that the draft has already are passed over.
    void add(const QList<QUrl>& files);
    void add(const QImage& picture);

private:
    using Source = std::variant<QUrl, QImage>;

    void setRunning(bool runs);
    bool isAllowed() const;
    bool isKnown(const QUrl& file) const;
    void add(Source source);
    Task<> run();
    Task<> import(Source source);

    Conversation& room;
    std::vector<Source> pending;
    TaskScope scope;
};
