#pragma once

#include "ChatPart.h"
#include "Observed.h"

/// How many were invited when people were last added to the chat. The chat tells of it until that is
/// dismissed.
class SentInvitations : public ChatPart {
public:
    using ChatPart::ChatPart;

    ObservedValue<int> count;
};
