import QtQuick
import Vyn

/// Explains that the agent can't call its owner before their phone number is verified.
Label {
    width: parent ? parent.width : implicitWidth
    style: Label.Callout
    color: Theme.secondary
    horizontalAlignment: Text.AlignHCenter
    wrapMode: Text.Wrap
    text: qsTr("To receive calls, verify your phone in Profile → Account Security.")
}
