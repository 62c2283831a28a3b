#pragma once

#include "APIRequest.h"

struct ChatDetails;

/// The two ways out of a group: its owner can only disband it, the others only leave it.
enum class GroupExit { leave, disband };

/// Throws `NetworkError` when this way is not open to the account.
APIRequest exitRequest(GroupExit exit, const ChatDetails& details, const QString& account);
