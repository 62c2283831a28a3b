import QtQuick
import Vyn

/// The overview of one of the user's agents, and the pages that open from it.
DetailPush {
    id: details

    required property ChatStore store
    required property VynInfoModel info
    /// The type name of the open page, or empty.
    required property string view

    signal opened(string view)
    signal closed

    focus: true
    // Until the agents are loaded, there is only the close button, which has to work.
    enabled: !info.busy || !info.loaded
    surface: Theme.popover
    radius: Theme.sheetRadius - 1
    Accessible.role: Accessible.Grouping
    Accessible.name: info.vyn.name
    page: view === "" ? null : info.vyn.id === "" ? gone : open

    DetailHeader {
        id: header

        RoundButton {
            // Hidden if there is no list to go back to.
            visible: !details.info.single && details.info.loaded
            text: qsTr("Back")
            icon.name: "chevron.left"
            onClicked: details.info.select("")
        }

        endControls: [
            Spinner {
                anchors.verticalCenter: parent.verticalCenter
                visible: details.info.busy && details.info.loaded
            },
            RoundButton {
                id: more

                visible: details.info.offersMain
                text: qsTr("More actions")
                icon.name: "ellipsis"
                isOpen: menu.active
                onClicked: {
                    menu.active = true;
                    menu.item.openUnder(more);
                }

                Loader {
                    id: menu

                    active: false

                    sourceComponent: Menu {
                        endsWithControl: true
                        onClosed: menu.active = false

                        MenuItem {
                            text: details.info.vyn.main ? qsTr("Change Main Vyn") : qsTr("Make Main Vyn")
                            onTriggered: {
                                if (details.info.vyn.main)
                                    details.opened("VynMainChoices");
                                else
                                    question.make(details, { vyn: details.info.vyn }).open();
                            }
                        }
                    }
                }
            },
            DetailClose {
                onClicked: details.closed()
            }
        ]
    }

    VynFailure {
        id: failure

        y: header.height
        info: details.info
    }

    VynOverview {
        y: failure.y + failure.height
        height: parent.height - y
        visible: details.info.vyn.id !== ""
        vyn: details.info.vyn
        onOpened: view => details.opened(view)
    }

    Spinner {
        anchors.centerIn: parent
        visible: details.info.busy && details.info.vyn.id === ""
    }

    PopupFactory {
        id: question

        MainVynQuestion {
            info: details.info
        }
    }

    Component {
        id: open

        LazyView {
            view: details.view
            values: ({ store: details.store, info: details.info })
            handlers: ({ back: () => details.opened("") })
        }
    }

    Component {
        id: gone

        VynPage {
            title: qsTr("Agent Info")
            info: details.info
            onBack: details.opened("")
        }
    }
}
