#pragma once

#include "Attempt.h"
#include "ChatShares.h"
#include "ChatStore.h"
#include "ViewModel.h"

/// Something that was shared, on its way into the draft of a chat.
class ChatShareSheetModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // Of the sheet. The first three are set once.
    OBSERVED(ChatStore*, store)
    OBSERVED(ChatShares*, shares)
    /// Its folder.
    OBSERVED(QString, share)
    /// The chosen chats: one or none.
    OBSERVED(QStringList, targets)

    /// What it is, in a line or two.
    DERIVED(QString, summary)
    ATTEMPT(adding)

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
