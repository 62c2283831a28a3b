#pragma once

#include "APIRequest.h"

struct ChatDetails;

/// The ways to leave a group. The owner can only disband it, other members can only leave.
enum class GroupExit { leave, disband };

/// Throws `NetworkError` if the account can't do this.
APIRequest exitRequest(GroupExit exit, const ChatDetails& details, const QString& account);
