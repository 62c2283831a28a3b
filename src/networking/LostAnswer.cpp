#include "LostAnswer.h"

#include "NetworkError.h"
#include "Unreached.h"

bool isAnswerLost(const std::exception& failure) {
    const auto* const refusal = dynamic_cast<const NetworkError*>(&failure);
    return isBrokenOff(failure) || (refusal && refusal->kind == NetworkError::Kind::httpError &&
                                    refusal->status >= 502 && refusal->status <= 504);
}

bool isOutage(const std::exception& failure) {
    return isUnreached(failure) || isAnswerLost(failure);
}

Task<> changeSurely(std::function<Task<>()> change, std::function<Task<bool>()> holds) {
    std::exception_ptr failure;
    try {
        co_await change();
        co_return;
    } catch (const std::exception& error) {
        if (!isAnswerLost(error))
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
