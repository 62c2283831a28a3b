import QtQuick
import Vyn

/// Why an agent can't call its owner yet.
Label {
    width: parent ? parent.width : implicitWidth
    style: Label.Callout
    color: Theme.secondary
    horizontalAlignment: Text.AlignHCenter
    wrapMode: Text.Wrap
    text: qsTr("To receive calls, verify your phone in Profile → Account Security.")
}
