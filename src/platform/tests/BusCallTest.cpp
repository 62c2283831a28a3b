#include "BusCall.h"

#include "Awaiting.h"

TEST(BusCall, FailsImmediatelyWithoutAServiceOrABus) {
    const auto call =
        QDBusMessage::createMethodCall("com.example.Nobody", "/", "com.example.Nobody", "Hello");
    EXPECT_THROW(await(callOnBus(QDBusConnection::sessionBus(), call)), BusFailure);
    EXPECT_THROW(await(callOnBus(QDBusConnection("no bus"), call)), BusFailure);
}
