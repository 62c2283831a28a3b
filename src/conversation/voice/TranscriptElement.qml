import QtQuick
import Vyn

/// Opens the transcript of a call.
Item {
    id: element

    required property MessageContent content
    required property string session

    width: opening.width
    height: opening.height + 2 * Theme.space8

    Button {
        id: opening

        y: Theme.space8
        icon.name: "text.quote"
        text: qsTr("Open call transcript")
        onClicked: element.content.wanted("CallTranscriptSheet", { session: element.session })
    }
}
