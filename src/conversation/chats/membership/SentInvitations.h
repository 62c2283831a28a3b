#pragma once

#include "ChatPart.h"
#include "Observed.h"

/// How many people were invited when the user last added people to the chat. Shown until the user dismisses
/// it.
class SentInvitations : public ChatPart {
public:
    using ChatPart::ChatPart;

    ObservedValue<int> count;
};
