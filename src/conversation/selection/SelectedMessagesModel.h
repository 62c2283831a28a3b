#pragma once

#include "Conversation.h"
#include "FolderSave.h"
#include "MessageSelection.h"
#include "ViewModel.h"

/// The actions for the selected messages.
class SelectedMessagesModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both are set only once.
    OBSERVED(Conversation*, conversation)
    OBSERVED(MessageSelection*, selection)

    DERIVED(int, count)
    /// The ids of the selected messages.
    DERIVED(QStringList, messages)
    DERIVED(bool, canCopy)
    DERIVED(bool, canAsk)
    DERIVED(bool, canForward)
    /// Copies of all selected messages can be saved on this computer.
    DERIVED(bool, canKeep)
    /// The number of their files that can be saved in a folder.
    DERIVED(int, files)

    DERIVED(bool, deleting)
    DERIVED(bool, saving)
    /// The number of files that have already been saved.
    DERIVED(int, saved)

public:
    /// The texts of the messages, the oldest first, or empty.
    static QString copyableText(std::vector<SharedMessage> messages);

    Q_INVOKABLE void copy();
    /// Saves copies of the messages on this computer.
    Q_INVOKABLE void saveCopies();
    /// Saves the files of the messages in a folder, which the person selects first.
    Q_INVOKABLE void save();
    Q_INVOKABLE void stopSaving();
    Q_INVOKABLE void remove();

protected:
    void begin() override;

private:
    /// The files that can be saved in a folder.
    std::vector<FolderSave::File> exports() const;
    Task<> keepMessages();
    Task<> saveFiles();
    Task<> removeMessages();
    /// Ends the selection, unless it has changed in the meantime.
    void end(const MessageSelection::Chosen& chosen);

    ObservedValue<std::vector<SharedMessage>> selected;
    FolderSave folder;
    RunningTask savingFiles;
    TaskScope scope;
};
