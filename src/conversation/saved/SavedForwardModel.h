#pragma once

#include "Attempt.h"
#include "SavedMessage.h"
#include "SavesListModel.h"
#include "ViewModel.h"

/// Sends saved messages anew, to a chat that the person chooses.
class SavedForwardModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both stay as they are.
    OBSERVED(ChatStore*, store)
    /// Those that are chosen in it are sent.
    OBSERVED(SavesListModel*, list)
    /// The chat, by its id, when one is chosen.
    OBSERVED(QStringList, targets)

    /// Some of the files are not here.
    DERIVED(bool, incomplete)
    ATTEMPT(sending)

public:
    Q_INVOKABLE void forward();

protected:
    void begin() override;

Q_SIGNALS:
    void forwarded();

private:
    Task<> send(std::shared_ptr<Conversation> room);

    std::vector<SavedMessage> items;
    TaskScope scope;
};
