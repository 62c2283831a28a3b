#pragma once

#include "AsyncAction.h"
#include "ChatShares.h"
#include "ChatStore.h"
#include "ViewModel.h"

/// Adds what another program has shared to the draft of a chat.
class ChatShareSheetModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // Set by the sheet. The first three never change.
    OBSERVED(ChatStore*, store)
    OBSERVED(ChatShares*, shares)
    /// The folder of the `SharePackage`.
    OBSERVED(QString, share)
    /// The ids of the selected chats: one or none.
    OBSERVED(QStringList, targets)

    /// The shared text and the names of the files, in one line.
    DERIVED(QString, summary)
    ASYNC_ACTION(adding)

public:
    Q_INVOKABLE void add();

Q_SIGNALS:
    void added();

protected:
    void begin() override;

private:
    Task<> addToDraft();

    TaskScope scope;
};
