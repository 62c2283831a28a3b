#include "VynReplyRetryBarModel.h"

VynReplyRetryBarModel::VynReplyRetryBarModel() {
    const auto show = [this]<class T>(ObservedValue<T>& property, T VynReplyRetries::Item::* field) {
        property.setBinding([this, field]() -> T {
            const auto item = first();
            return item ? (*item).*field : T();
        });
    };
    show(status, &VynReplyRetries::Item::status);
    show(preview, &VynReplyRetries::Item::preview);
    show(working, &VynReplyRetries::Item::working);
    show(available, &VynReplyRetries::Item::available);
    canRetry.setBinding([this] { return room.value() && !room->postingRestriction(); });
}

std::optional<VynReplyRetries::Item> VynReplyRetryBarModel::first() const {
    return room.value() ? room->session.vynRetries->first(room->id()) : std::nullopt;
}

void VynReplyRetryBarModel::retry() {
    if (const auto item = first())
        room->session.vynRetries->beginRetry(item->id, room->shared_from_this());
}

void VynReplyRetryBarModel::dismiss() {
    if (const auto item = first())
        room->session.vynRetries->dismiss(item->id, room->id());
}

#include "moc_VynReplyRetryBarModel.cpp"
