import QtQuick
import QtQuick.Templates as T
import Vyn

/// A panel with the list of the user's agents and their pages, or with a single agent.
Sheet {
    id: panel

    required property ChatStore store
    /// The chat whose agent is shown, or null to list all agents.
    property Conversation conversation: null
    /// The search text of the list. It is stored here so that it survives a visit to an agent.
    property string query
    /// The type name of the open page about an agent, or empty. It is stored here so that the page opens
    /// again after the agents have been reloaded.
    property string view
    readonly property VynPanelModel model: VynPanelModel {
        store: panel.store
        conversation: panel.conversation
    }
    readonly property VynInfoModel info: model.info

    implicitWidth: 360
    implicitHeight: 526
    // Keeps the pages inside the border.
    padding: 1
    topPadding: 1
    mainButton: null
    // The pages handle Escape themselves: it goes back one page.
    closePolicy: T.Popup.NoAutoClose

    contentItem: Loader {
        focus: true
        sourceComponent: panel.info.loaded && !panel.info.single ? list : agent
        onLoaded: panel.spokenTitle.announce()
    }

    Component {
        id: list

        DetailPush {
            focus: true
            surface: Theme.popover
            radius: Theme.sheetRadius - 1
            page: panel.info.open ? agent : null
            // The title depends on the visible page, so announce it when a page has opened or closed.
            onProgressChanged: progress % 1 === 0 && Qt.callLater(panel.spokenTitle.announce)

            DetailHeader {
                id: header

                Label {
                    height: 36
                    leftPadding: Theme.space4
                    verticalAlignment: Text.AlignVCenter
                    style: Label.Title2
                    text: qsTr("My Vyns")
                    Accessible.role: Accessible.Heading
                }

                endControls: DetailClose {
                    onClicked: panel.close()
                }
            }

            VynDirectory {
                anchors.top: header.bottom
                anchors.bottom: parent.bottom
                width: parent.width
                info: panel.info
                query: panel.query
                onSearched: text => panel.query = text
                onChosen: vyn => panel.info.select(vyn.id)
            }
        }
    }

    Component {
        id: agent

        VynDetails {
            store: panel.store
            info: panel.info
            view: panel.view
            onOpened: view => panel.view = view
            onClosed: panel.close()
        }
    }
}
