#include "KeyboardShortcuts.h"

#include "RowModel.h"

std::vector<KeyboardShortcut> KeyboardShortcuts::navigation() {
    const auto control = tr("Ctrl");
    return {{tr("Open Settings"), {control, ","}}, {tr("Show Chats"), {control, "1"}},
            {tr("Show Contacts"), {control, "2"}}, {tr("Open Saves"), {control, "3"}},
            {tr("Open Files"), {control, "4"}},    {tr("Search sidebar"), {control, "K"}},
            {tr("Refresh"), {control, "R"}},       {tr("Show or hide sidebar"), {control, tr("Alt"), "S"}}};
}

std::vector<KeyboardShortcut> KeyboardShortcuts::chats() {
    const auto control = tr("Ctrl"), alt = tr("Alt");
    return {{tr("Go back"), {control, "["}},
            {tr("Go forward"), {control, "]"}},
            {tr("New chat"), {control, "N"}},
            {tr("Previous chat"), {alt, "↑"}},
            {tr("Next chat"), {alt, "↓"}},
            {tr("Next unread chat"), {control, alt, "U"}},
            {tr("Find in chat"), {control, "F"}},
            {tr("Show Chat Info"), {control, "I"}},
            {tr("Send message"), {control, tr("Return")}},
            {tr("New line"), {tr("Shift"), tr("Return")}}};
}

QVariantList KeyboardShortcuts::navigationRows() const {
    return variantOf(navigation()).toList();
}

QVariantList KeyboardShortcuts::chatRows() const {
    return variantOf(chats()).toList();
}

#include "moc_KeyboardShortcuts.cpp"
