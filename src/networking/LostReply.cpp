#include "LostReply.h"

#include "ConnectionErrors.h"
#include "NetworkError.h"

bool isReplyLost(const std::exception& failure) {
    const auto* const refusal = dynamic_cast<const NetworkError*>(&failure);
    return isReplyIncomplete(failure) || (refusal && refusal->kind == NetworkError::Kind::httpError &&
                                          refusal->status >= 502 && refusal->status <= 504);
}

bool isOutage(const std::exception& failure) {
    return isServerUnreachable(failure) || isReplyLost(failure);
}

Task<> changeAndVerify(std::function<Task<>()> change, std::function<Task<bool>()> holds) {
    std::exception_ptr failure;
    try {
        co_await change();
        co_return;
    } catch (const std::exception& error) {
        if (!isReplyLost(error))
            throw;
        failure = std::current_exception();
    }
    bool isDone = false;
    try {
        isDone = co_await holds();
    } catch (const std::exception&) {
        // It remains unknown whether the change was made.
    }
    if (!isDone)
        std::rethrow_exception(failure);
}
