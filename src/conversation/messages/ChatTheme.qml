import QtQuick
import Vyn

/// The look of a chat's bubbles, as the account has chosen it.
QtObject {
    /// Null for the default look.
    property AppAppearance appearance: null
    /// Groups always show avatars.
    property bool group: false
    /// The chat has a photo as its background, so that text outside of bubbles needs a `TextBackground`.
    property bool overPhoto: false

    readonly property bool green: appearance?.bubble === AppAppearance.Green
    readonly property int ink: appearance?.ink ?? AppAppearance.Automatic
    readonly property bool blackText: ink === AppAppearance.Automatic ? green : ink === AppAppearance.Black
    readonly property bool avatars: group || (appearance?.avatars ?? true)
    readonly property int messageSize: ComputerSettings.messageSize

    readonly property int plateSide: overPhoto ? 7 : 0
    readonly property int plateTop: overPhoto ? 2 : 0
    readonly property color secondary: overPhoto ? Theme.ink : Theme.secondary
    readonly property color received: Theme.bubbleReceived
    readonly property color sent: green ? Theme.bubbleGreen : Theme.bubbleBlue
    readonly property color sentText: blackText ? Theme.bubbleGreenText : Theme.bubbleBlueText
}
