import QtQuick
import Vyn

/// The page of an agent's contacts, with tabs for contacts, requests, accounts to invite, and blocked
/// accounts.
DetailPush {
    id: page

    required property ChatStore store
    required property VynInfoModel info

    signal back

    surface: Theme.popover
    radius: Theme.sheetRadius - 1
    Accessible.role: Accessible.Grouping
    Accessible.name: qsTr("Contacts")
    enabled: !list.working
    page: list.selected === "" ? null : contactPage

    VynContactsModel {
        id: list

        contacts: page.info.contacts
    }

    DetailPage {
        anchors.fill: parent
        title: qsTr("Contacts")
        onBack: page.back()

        Column {
            id: head

            x: 18
            width: parent.width - 2 * x
            spacing: Theme.space10

            SegmentedControl {
                width: parent.width
                titles: list.titles
                hints: ["", "", qsTr("Add Contact")]
                currentIndex: list.tab
                Accessible.name: qsTr("Contacts")
                onActivated: index => {
                    list.tab = index;
                    rows.reveal(0);
                }
            }

            OutcomeText {
                width: parent.width
                color: Theme.secondary
                text: list.message
            }

            VynAccessNote {
                access: list.loadingAccess
            }

            TextField {
                width: parent.width
                visible: list.searchable
                enabled: !list.busy
                placeholderText: qsTr("Search")
                value: list.query
                onEdited: value => {
                    list.query = value;
                    rows.reveal(0);
                }
                Keys.onDownPressed: rows.enter()
            }
        }

        RowList {
            id: rows

            anchors.top: head.bottom
            anchors.bottom: parent.bottom
            width: parent.width
            enabled: !list.busy
            spacing: Theme.space10
            rows.topMargin: Theme.space10
            rows.bottomMargin: Theme.space16
            model: list.rows
            Accessible.name: list.titles[list.tab] ?? qsTr("Contacts")

            delegate: VynContactRow {
                required property string entry
                required property bool isOpenable

                x: 18
                width: rows.width - 2 * x
                enabled: isOpenable
                onClicked: list.open(entry)
            }
        }

        EmptyState {
            anchors.centerIn: rows
            width: parent.width - 36
            visible: list.loadingAccess === null && rows.count === 0
            icon: {
                if (list.searchable || list.tab === VynContactsModel.Contacts || list.tab === VynContactsModel.Requests)
                    return "person.2";
                return list.tab === VynContactsModel.Add ? "person.badge.plus" : "hand.raised";
            }
            title: {
                if (list.searchable)
                    return qsTr("No contacts found");
                switch (list.tab) {
                case VynContactsModel.Requests:
                    return qsTr("No requests");
                case VynContactsModel.Add:
                    return qsTr("No contacts to add");
                case VynContactsModel.Blocked:
                    return qsTr("No blocked accounts");
                default:
                    return qsTr("No contacts yet");
                }
            }
        }
    }

    Component {
        id: contactPage

        VynContactPage {
            contacts: list
            vyn: page.info.vyn.name
        }
    }
}
