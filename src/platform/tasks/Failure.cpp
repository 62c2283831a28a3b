#include "Failure.h"

#include "Translated.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

const char* Failure::what() const noexcept {
    text = description().toUtf8();
    return text.constData();
}

QString Interrupted::description() const {
    return translated("This was interrupted. Try again.");
}

QString describe(const std::exception& error) {
    const auto* failure = dynamic_cast<const Failure*>(&error);
    return failure ? failure->description() : QString::fromUtf8(error.what());
}

int codeOf(const std::exception& error) {
    const auto* failure = dynamic_cast<const Failure*>(&error);
    return failure ? failure->code() : 0;
}

QString nameOf(const std::exception& error) {
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(typeid(error).name(), nullptr, nullptr, nullptr), &std::free);
    return QString::fromUtf8(name ? name.get() : typeid(error).name()).section(QStringLiteral("::"), -1);
}
