import QtQuick
import QtQuick.Templates as T
import Vyn

/// The title beside the mark of a check box or radio button.
Label {
    required property T.AbstractButton choice

    style: Label.Callout
    leftPadding: choice.mirrored || text === "" ? 0 : choice.indicator.width + choice.spacing
    rightPadding: choice.mirrored && text !== "" ? choice.indicator.width + choice.spacing : 0
    verticalAlignment: Text.AlignVCenter
    wrapMode: Text.Wrap
    text: choice.text
}
