#include "MessageBubbleModel.h"

MessageBubbleModel::MessageBubbleModel() {
    author.setBinding([this] {
        const auto message = row.value() ? row->message.value() : std::nullopt;
        return message ? (*message)->author.name() : QString();
    });
    text.setBinding([this] {
        const auto message = row.value() ? row->message.value() : std::nullopt;
        return message ? (*message)->preview() : QString();
    });
}

#include "moc_MessageBubbleModel.cpp"
