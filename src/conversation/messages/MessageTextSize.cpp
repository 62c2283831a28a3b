#include "MessageTextSize.h"

#include "Defaults.h"

namespace {

const QString key = "messageSize";
constexpr int usual = 14;

} // namespace

MessageTextSize::MessageTextSize() {
    pixels = Defaults::standard().value<int>(key).value_or(usual);
    change = pixels.addNotifier([this] { Defaults::standard().setValue(key, pixels.value()); });
}

#include "moc_MessageTextSize.cpp"
