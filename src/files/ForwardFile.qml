import QtQuick
import Vyn

/// Sends a copy of a file to a chat that the person chooses.
Sheet {
    id: sheet

    required property ChatStore store
    required property LibraryList files
    required property string file
    readonly property ForwardFileModel model: ForwardFileModel {
        store: sheet.store
        files: sheet.files
        file: sheet.file
        onSent: sheet.close()
    }

    implicitWidth: 400
    implicitHeight: 450
    padding: 0
    topPadding: 0
    mainButton: form.mainButton

    contentItem: FocusScope {
        focus: true

        ForwardForm {
            id: form

            anchors.fill: parent
            focus: true
            enabled: !sheet.model.sending.running
            store: sheet.store
            showsRecent: true
            error: sheet.model.sending.error
            onAccepted: sheet.model.send(selected[0])
            onCancelled: sheet.close()

            Column {
                width: parent.width
                spacing: Theme.space4

                Label {
                    style: Label.Title2
                    text: qsTr("Send a copy")
                    Accessible.role: Accessible.Heading
                }

                Label {
                    width: parent.width
                    elide: Text.ElideMiddle
                    color: Theme.secondary
                    text: sheet.model.name
                }
            }
        }

        Spinner {
            anchors.centerIn: parent
            visible: sheet.model.sending.running
        }
    }
}
