import QtQuick
import QtQuick.Templates as T
import Vyn

/// A sheet that creates an agent on this computer or in the cloud.
Sheet {
    id: sheet

    required property ChatStore store
    readonly property CreateVynModel model: CreateVynModel {
        store: sheet.store
        onCreated: {
            sheet.close();
            sheet.finished();
        }
    }

    /// Emitted after the agent has been created and its chat has been selected.
    signal finished

    implicitWidth: 350
    padding: 22
    topPadding: 22
    closePolicy: model.working ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape
    mainButton: action
    onClosed: model.leave()

    contentItem: FocusScope {
        focus: true
        implicitHeight: column.height
        enabled: !sheet.model.working

        Column {
            id: column

            width: parent.width
            spacing: 18

            Label {
                style: Label.Title2
                text: qsTr("Create Vyn")
                Accessible.role: Accessible.Heading
            }

            TextField {
                width: parent.width
                focus: true
                enabled: !sheet.model.pending
                placeholderText: qsTr("Name")
                value: sheet.model.name
                onEdited: value => sheet.model.name = value
            }

            SegmentedControl {
                width: parent.width
                enabled: !sheet.model.pending
                titles: [qsTr("This computer"), qsTr("Cloud")]
                currentIndex: sheet.model.local ? 0 : 1
                onActivated: index => sheet.model.local = index === 0
                Accessible.name: qsTr("Computer")
            }

            Loader {
                width: parent.width
                active: sheet.model.needsSetup

                sourceComponent: LocalSetupView {
                    setup: sheet.model.localSetup
                }
            }

            OutcomeText {
                width: parent.width
                style: Label.Callout
                color: Theme.secondary
                text: sheet.model.message
            }

            Item {
                width: parent.width
                height: action.height

                Button {
                    anchors.right: action.left
                    anchors.rightMargin: Theme.space8
                    text: qsTr("Cancel")
                    onClicked: sheet.close()
                }

                Button {
                    id: action

                    anchors.right: parent.right
                    kind: Button.Accent
                    enabled: sheet.model.ready
                    busy: sheet.model.working
                    text: sheet.model.pending ? qsTr("Retry") : qsTr("Create")
                    onClicked: sheet.model.create()
                }
            }
        }
    }
}
