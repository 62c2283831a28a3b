#include "Worker.h"

#include <QCoreApplication>

void onMain(std::function<void()> function) {
    QMetaObject::invokeMethod(qApp, std::move(function), Qt::QueuedConnection);
}

Worker::Worker() {
    pool.setMaxThreadCount(1);
    pool.setExpiryTimeout(-1);
}

Worker::~Worker() {
    finish();
}

void Worker::post(std::function<void()> work) {
    pool.start(std::move(work));
}

void Worker::finish() {
    pool.waitForDone();
}
