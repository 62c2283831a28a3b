#pragma once

#include "DecisionModel.h"
#include "StyledText.h"

/// The complete mail that an agent asks to send.
class EmailReviewModel : public DecisionModel {
    Q_OBJECT
    QML_ELEMENT

    /// An `EmailDraft`.
    DERIVED(QVariantMap, mail)
    DERIVED(StyledText, body)
    /// The header fields that aren't empty, each with a `title` and a `value`.
    DERIVED(QVariantList, header)

public:
    EmailReviewModel();
};
