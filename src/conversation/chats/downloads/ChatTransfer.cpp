#include "ChatTransfer.h"

#include <QPointer>

ChatTransfer::ChatTransfer() {
    percent = -1;
}

ChatTransfer::~ChatTransfer() = default;

void ChatTransfer::cancel() {
    cancelled = true;
    if (stop)
        stop();
}

std::function<void(qint64, qint64)> ChatTransfer::progress() {
    return [transfer = QPointer(this)](qint64 done, qint64 total) {
        if (transfer && total >= 1 && done >= 0)
            transfer->percent = int(std::min(double(done) / double(total), 1.0) * 100);
    };
}

#include "moc_ChatTransfer.cpp"
