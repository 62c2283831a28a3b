#pragma once

#include "DecisionModel.h"
#include "StyledText.h"

/// The mail that an agent asks to send, as a whole.
class EmailReviewModel : public DecisionModel {
    Q_OBJECT
    QML_ELEMENT

    /// An `EmailDraft`.
    DERIVED(QVariantMap, mail)
    DERIVED(StyledText, body)
    /// The lines of its head that there are, each with `title` and `value`.
    DERIVED(QVariantList, header)

public:
    EmailReviewModel();
};
