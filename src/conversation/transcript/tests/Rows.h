#pragma once

#include "TranscriptRow.h"

/// The text of a message, for delegates in tests.
class RowText : public QObject {
    Q_OBJECT
    OBSERVED(TranscriptRow*, row)
    DERIVED(QString, text)

public:
    RowText();
};

/// Messages in order, from sequence id `first` on.
std::vector<SharedMessage> messages(int first, int count);
SharedMessage message(int sequence, const QString& text, const QString& author = "hana");
