#include "OutgoingBubbleModel.h"

OutgoingBubbleModel::OutgoingBubbleModel() {
    text.setBinding([this] {
        const auto send = row.value() ? row->send.value() : std::nullopt;
        return send ? send->draft.preview().value_or(QString()) : QString();
    });
    error.setBinding([this] {
        const auto send = row.value() ? row->send.value() : std::nullopt;
        return send ? send->error.value_or(QString()) : QString();
    });
}

#include "moc_OutgoingBubbleModel.cpp"
