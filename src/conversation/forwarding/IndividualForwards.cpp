#include "IndividualForwards.h"

Task<bool> IndividualForwards::send(ForwardSelection selection, QSet<QString> targets, Steps steps) {
    const auto waiting = targets - finished.value();
    QStringList order(waiting.begin(), waiting.end());
    order.sort();
    for (const auto& target : order) {
        const auto sent = [&] {
            const auto& counts = delivered.value();
            const auto known = counts.find(target);
            return known == counts.end() ? 0 : known->second;
        };
        while (size_t(sent()) < selection.messages.size()) {
            checkCancelled();
            if (!co_await steps.forward(selection.messages[size_t(sent())], target))
                co_return false;
            auto counts = delivered.value();
            ++counts[target];
            delivered = counts;
        }
        finished = finished.value() + QSet{target};
        steps.completed(target);
    }
    co_return true;
}
