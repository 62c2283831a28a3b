pragma Singleton
import QtQuick

/// The program's own icons by their meaning.
QtObject {
    readonly property string profile: "vyn-symbol-person-circle"
    readonly property string mail: "vyn-symbol-mail"
    readonly property string phone: "vyn-symbol-handset"
    readonly property string computer: "vyn-symbol-desktop-display"
    readonly property string privacyAndPermissions: "vyn-symbol-lock-shield"
    readonly property string reminders: "vyn-symbol-clock"
    readonly property string files: "vyn-symbol-folder"
    readonly property string saves: "vyn-symbol-star"
    readonly property string vault: "vyn-symbol-key-square"
    readonly property string connectors: "vyn-symbol-grid"
    readonly property string people: "vyn-symbol-people"
    readonly property string peopleFilled: "vyn-symbol-people-filled"
    readonly property string chats: "vyn-symbol-message"
    readonly property string chatsFilled: "vyn-symbol-message-filled"
    readonly property string help: "vyn-symbol-question-circle"
    readonly property string settings: "vyn-symbol-gear"
    readonly property string forward: "vyn-symbol-forward"
    readonly property string copy: "vyn-symbol-copy"
    readonly property string download: "vyn-symbol-download"
    readonly property string remove: "vyn-symbol-trash"
}
