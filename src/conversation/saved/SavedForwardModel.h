#pragma once

#include "AsyncAction.h"
#include "SavedMessage.h"
#include "SavesListModel.h"
#include "ViewModel.h"

/// Sends saved messages as new ones to a chat that the person selects.
class SavedForwardModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both are set only once.
    OBSERVED(ChatStore*, store)
    /// The selected messages of this list are sent.
    OBSERVED(SavesListModel*, list)
    /// The id of the selected chat, if there is one.
    OBSERVED(QStringList, targets)

    /// Some of the files are missing on this computer.
    DERIVED(bool, incomplete)
    ASYNC_ACTION(sending)

public:
    Q_INVOKABLE void forward();

protected:
    void begin() override;

Q_SIGNALS:
    void forwarded();

private:
    Task<> send(std::shared_ptr<Conversation> conversation);

    std::vector<SavedMessage> items;
    TaskScope scope;
};
