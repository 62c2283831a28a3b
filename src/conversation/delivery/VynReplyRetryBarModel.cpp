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
    canRetry.setBinding([this] { return !room->membership.postingRestriction(); });
}

std::optional<VynReplyRetries::Item> VynReplyRetryBarModel::first() const {
    return room->session.get<VynReplyRetries>().first(room->id());
}

void VynReplyRetryBarModel::retry() {
    if (const auto item = first())
        room->session.get<VynReplyRetries>().beginRetry(item->id, room->shared_from_this());
}

void VynReplyRetryBarModel::dismiss() {
    if (const auto item = first())
        room->session.get<VynReplyRetries>().dismiss(item->id, room->id());
}

#include "moc_VynReplyRetryBarModel.cpp"
