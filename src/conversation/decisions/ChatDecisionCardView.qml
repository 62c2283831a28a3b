import QtQuick
import Vyn

/// The card of a decision: the question, and its details or its outcome. The controls to answer are added as
/// children.
Rectangle {
    id: card

    required property DecisionCardModel decision
    /// Shown below the details.
    default property alias answer: place.data

    implicitWidth: 360
    implicitHeight: content.height + 2 * content.y
    radius: Theme.fileCardRadius
    color: Theme.card
    border.width: 1
    border.color: Theme.separator
    Accessible.role: Accessible.Grouping
    Accessible.name: decision.kind !== "" ? decision.kind : decision.title

    /// A text with an icon before it. Takes no space if the text is empty.
    component Line: Item {
        property alias icon: sign.name
        property alias iconSize: sign.size
        property alias text: words.text
        property alias style: words.style
        property alias ink: words.ink

        width: content.width
        height: words.text === "" ? 0 : words.height

        Icon {
            id: sign

            y: Math.round((words.look.line - words.look.extra - size) / 2)
            visible: words.text !== ""
            color: words.ink
        }

        SelectableText {
            id: words

            x: sign.name === "" ? 0 : sign.size + Theme.space6
            width: parent.width - x
        }
    }

    BoxLayout {
        id: content

        x: Theme.cardInset
        y: Theme.cardInset
        width: card.width - 2 * x
        spacing: Theme.space10

        Line {
            icon: card.decision.kind === "" ? "" : card.decision.icon
            iconSize: 14
            style: Label.Caption
            ink: Theme.secondary
            text: card.decision.kind
        }

        Line {
            icon: card.decision.kind === "" ? card.decision.icon : ""
            style: Label.Headline
            text: card.decision.title
        }

        Line {
            text: card.decision.question
        }

        Line {
            icon: card.decision.outcomeIcon
            ink: Theme.secondary
            text: card.decision.outcome
        }

        Item {
            width: content.width
            height: beginning.text === "" ? 0 : beginning.height

            Label {
                id: beginning

                width: parent.width
                style: Label.Callout
                color: Theme.secondary
                wrapMode: Text.Wrap
                maximumLineCount: 3
                elide: Text.ElideRight
                text: card.decision.shortened ? card.decision.details.join("\n").replace(/\n\s*\n/g, "\n") : ""
            }
        }

        BoxLayout {
            width: content.width
            spacing: Theme.space4

            Repeater {
                model: card.decision.shortened ? [] : card.decision.details

                SelectableText {
                    required property string modelData

                    width: content.width
                    style: Label.Callout
                    ink: Theme.secondary
                    text: modelData
                }
            }
        }

        Rectangle {
            width: content.width
            height: card.decision.preview === "" ? 0 : preview.height + 18
            radius: Theme.tileRadius
            color: Theme.quaternary

            SelectableText {
                id: preview

                x: 9
                y: 9
                width: parent.width - 18
                style: Label.Callout
                text: card.decision.preview
            }
        }

        BoxLayout {
            id: place

            width: content.width
            spacing: Theme.space10
        }
    }
}
