#pragma once

#include "ApprovalRecord.h"
#include "ChatStore.h"
#include "DecisionModel.h"

#include <QQmlParserStatus>

/// One approval, outside of its chat.
class SavedApprovalModel : public DecisionModel, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
    QML_ELEMENT

    // Set once.
    OBSERVED(ChatStore*, store)
    OBSERVED(ApprovalRecord, record)

    /// This account can see it here.
    DERIVED(bool, known)
    /// It has changed since.
    DERIVED(bool, stale)
    /// Of what is decided.
    DERIVED(QStringList, details)
    /// Its chat can show it.
    DERIVED(bool, inChat)

public:
    SavedApprovalModel();

    Q_INVOKABLE void showInChat();

protected:
    void classBegin() override {}
    void componentComplete() override;
};
