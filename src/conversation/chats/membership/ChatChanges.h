#pragma once

#include "AsyncMutex.h"
#include "ChatPart.h"
#include "GroupAction.h"
#include "GroupEdit.h"

/// Runs changes to a chat that the user has requested. They continue if the page is closed.
class ChatChanges : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    using Work = std::function<Task<>()>;
    /// Runs the change without waiting for it. If it fails, `MessageActions::error` is set. `ended` is called
    /// in both cases.
    void begin(Work work, std::function<void()> ended);
    /// Runs the change and waits for it.
    Task<> finish(Work work);

    /// Changes the group, one change at a time. Afterwards, the details are up to date.
    Task<> manage(GroupAction action);
    /// `manage` is running.
    ObservedValue<bool> updatingGroup;

    struct Edited {
        /// How many changes have succeeded.
        size_t count = 0;
        /// The error message of the change that has failed, or empty.
        QString error;
    };
    /// Sends the changes one after the other, then reloads the group.
    Task<Edited> edit(std::vector<GroupEdit> edits);

private:
    Task<> run(Work work, std::function<void()> ended);
    Task<> update(GroupAction action);
    /// The URL of the group's photo. Only the inbox row contains it, not the details.
    Task<std::optional<QString>> photo() const;
    Task<> send(GroupEdit edit, APIRequest request);
    Task<> send(std::vector<GroupEdit> edits, std::shared_ptr<Edited> result);

    AsyncMutex managing;
};
