#pragma once

#include <exception>

/// Whether the request hasn't reached the service, so that it may work later.
bool isServerUnreachable(const std::exception& failure);
/// Whether the response is missing or incomplete. The service may have handled the request or not.
bool isReplyIncomplete(const std::exception& failure);
/// Throws a `TransportFailure` if the status of a response means that the service can't be reached at the
/// moment.
void requireReachable(int status);
