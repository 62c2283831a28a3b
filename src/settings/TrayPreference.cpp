#include "TrayPreference.h"

#include "Defaults.h"

namespace {

const QString key = "showInMenuBar";

} // namespace

TrayPreference::TrayPreference() {
    shown = Defaults::standard().value<bool>(key).value_or(false);
    change = shown.addNotifier([this] { Defaults::standard().setValue(key, shown.value()); });
}

#include "moc_TrayPreference.cpp"
