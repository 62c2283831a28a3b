#pragma once

#include "Conversation.h"
#include "FolderSave.h"
#include "MessageSelection.h"
#include "ViewModel.h"

/// What can be done with the selected messages, all at a time.
class SelectedMessagesModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both stay as they are.
    OBSERVED(Conversation*, room)
    OBSERVED(MessageSelection*, selection)

    DERIVED(int, count)
    /// Their ids.
    DERIVED(QStringList, messages)
    DERIVED(bool, canCopy)
    DERIVED(bool, canAsk)
    DERIVED(bool, canForward)
    /// Copies of all can be kept.
    DERIVED(bool, canKeep)
    /// How many files they have that can be saved.
    DERIVED(int, files)

    DERIVED(bool, deleting)
    DERIVED(bool, saving)
    /// How many files are saved.
    DERIVED(int, saved)

public:
    /// The texts of the messages, the oldest first; empty for none.
    static QString copyableText(std::vector<SharedMessage> messages);

    Q_INVOKABLE void copy();
    /// Keeps copies of the messages on this computer.
    Q_INVOKABLE void keep();
    /// Asks for a folder first.
    Q_INVOKABLE void save();
    Q_INVOKABLE void stopSaving();
    Q_INVOKABLE void remove();

protected:
    void begin() override;

private:
    /// Those that can be saved into a folder.
    std::vector<FolderSave::File> exports() const;
    Task<> keepMessages();
    Task<> saveFiles();
    Task<> removeMessages();
    /// Ends the selection, unless it is another one by now.
    void end(const MessageSelection::Chosen& chosen);

    ObservedValue<std::vector<SharedMessage>> selected;
    FolderSave folder;
    RunningTask savingFiles;
    TaskScope scope;
};
