#include "VynReplyRetryBarModel.h"

#include "Membership.h"

void VynReplyRetryBarModel::begin() {
    const auto show = [this]<class T>(ObservedValue<T>& property, T VynReplyRetries::Item::* field) {
        property.setBinding([this, field]() -> T {
            const auto item = first();
            return item ? (*item).*field : T();
        });
    };
    show(item, &VynReplyRetries::Item::id);
    show(status, &VynReplyRetries::Item::status);
    show(preview, &VynReplyRetries::Item::preview);
    show(working, &VynReplyRetries::Item::working);
    show(available, &VynReplyRetries::Item::available);
    canRetry.setBinding([this] { return !conversation->membership.postingRestriction(); });
}

std::optional<VynReplyRetries::Item> VynReplyRetryBarModel::first() const {
    return conversation->session.get<VynReplyRetries>().first(conversation->id());
}

void VynReplyRetryBarModel::retry() {
    if (const auto item = first())
        conversation->session.get<VynReplyRetries>().beginRetry(item->id, conversation->shared_from_this());
}

void VynReplyRetryBarModel::dismiss() {
    if (const auto item = first())
        conversation->session.get<VynReplyRetries>().dismiss(item->id, conversation->id());
}

#include "moc_VynReplyRetryBarModel.cpp"
