#pragma once

#include "ChatPart.h"
#include "Gate.h"
#include "GroupAction.h"
#include "GroupEdit.h"

/// Changes to a chat that the user asks for. They go on to their end, also when the page with the button has
/// closed.
class ChatChanges : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    using Work = std::function<Task<>()>;
    /// Why it has not worked stands in `MessageActions::error`. `ended` is called either way.
    void begin(Work work, std::function<void()> ended);
    /// For those who wait for it.
    Task<> finish(Work work);

    /// One change at a time. The details are up to date when it has ended.
    Task<> manage(GroupAction action);
    /// A change that `manage` makes is under way.
    ObservedValue<bool> updatingGroup;

    struct Edited {
        /// How many have worked.
        size_t count = 0;
        /// Why the next one has not; empty when all have.
        QString error;
    };
    /// One after the other. Then the group is loaded again as it is now.
    Task<Edited> edit(std::vector<GroupEdit> edits);

private:
    Task<> run(Work work, std::function<void()> ended);
    Task<> update(GroupAction action);
    /// The address of the group's photo at the service. Only the chat's row tells of it.
    Task<std::optional<QString>> photo() const;
    Task<> send(GroupEdit edit, APIRequest request);
    Task<> send(std::vector<GroupEdit> edits, std::shared_ptr<Edited> result);

    Gate managing;
};
