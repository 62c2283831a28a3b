pragma Singleton
import QtQuick

/// All colours and sizes of the program. Views don't define their own.
QtObject {
    id: theme

    enum Mode { System, Light, Dark }

    property int mode: Theme.System
    /// The desktop's settings. The program keeps them up to date.
    property bool desktopDark: false
    property bool reducedMotion: false
    property bool moreContrast: false
    property int cursorFlashTime: 1000
    readonly property bool dark: mode === Theme.Dark || (mode === Theme.System && desktopDark)

    // Surfaces
    readonly property color rail: dark ? "#101115" : "#E9EBF0"
    readonly property color sidebar: dark ? "#17181C" : "#F6F7F9"
    readonly property color content: dark ? "#1C1D21" : "#FFFFFF"
    readonly property color panel: dark ? "#1C1D21" : "#F3F4F7"
    readonly property color card: dark ? "#26272C" : "#FFFFFF"
    readonly property color popover: dark ? "#2A2B31" : "#FFFFFF"
    readonly property color scrim: dark ? Qt.rgba(0, 0, 0, 0.5) : Qt.rgba(0, 0, 0, 0.24)
    readonly property color tooltip: dark ? "#E8E9ED" : "#2A2C33"
    readonly property color tooltipText: dark ? "#17191E" : "#FFFFFF"

    // Text and icons
    readonly property color ink: dark ? "#F2F3F5" : "#17191E"
    readonly property color secondary: dark ? "#B1B6C0" : "#535964"
    readonly property color tertiary: dark ? "#989EAA" : "#636974"
    readonly property color quaternary: inkAt(dark ? 0.14 : 0.10)
    readonly property color separator: inkAt(moreContrast ? 0.4 : dark ? 0.11 : 0.10)

    // Colours with a meaning
    readonly property color accent: dark ? "#63B1FF" : "#0A62BE"
    readonly property color accentFill: "#1175DC"
    readonly property color accentText: "#FFFFFF"
    readonly property color red: dark ? "#FF7A70" : "#C8322B"
    readonly property color redFill: dark ? "#C93B33" : "#C8322B"
    /// Something works or is allowed.
    readonly property color green: dark ? "#3CCB74" : "#0F7A41"
    readonly property color orange: dark ? "#FFAE57" : "#A85400"
    /// Marks the active account.
    readonly property color mint: "#12A594"
    readonly property color teal: dark ? "#45C1CC" : "#0E7C86"
    readonly property color online: dark ? "#3CCB74" : "#23A55A"
    readonly property color noticeDot: dark ? "#FF6259" : "#E0382F"

    // Fills behind rows and controls
    readonly property color rowHover: inkAt(0.04)
    readonly property color rowSelected: inkAt(0.08)
    readonly property color menuRowHover: inkAt(0.08)
    readonly property color chatOpen: inkAt(0.09)
    readonly property color chatPinned: inkAt(0.035)
    /// Behind single rows that aren't in a card, such as saved files.
    readonly property color plate: inkAt(0.05)
    readonly property color buttonFill: inkAt(0.07)
    readonly property color buttonHover: inkAt(0.13)
    readonly property color mainButton: dark ? Qt.rgba(1, 1, 1, 0.9) : Qt.rgba(0, 0, 0, 0.9)
    readonly property color mainButtonText: dark ? "#000000" : "#FFFFFF"
    readonly property color popupFill: inkAt(dark ? 0.10 : 0.06)
    readonly property color segmentTrack: inkAt(dark ? 0.10 : 0.07)
    readonly property color segmentChosen: dark ? "#55575F" : "#FFFFFF"
    readonly property color segmentShadow: Qt.rgba(0, 0, 0, dark ? 0.3 : 0.12)
    readonly property color knob: "#FFFFFF"
    /// The mark beside a person who isn't selected.
    readonly property color ring: Qt.rgba(secondary.r, secondary.g, secondary.b, 0.6)
    readonly property color switchOff: inkAt(moreContrast ? 0.5 : dark ? 0.24 : 0.18)
    readonly property color progressTrack: inkAt(0.12)
    readonly property color scrollBar: inkAt(0.28)
    readonly property color scrollBarHover: inkAt(0.45)
    /// Behind an answer that isn't selected.
    readonly property color choiceFill: Qt.rgba(secondary.r, secondary.g, secondary.b, 0.07)
    readonly property color fieldFill: inkAt(0.04)
    readonly property color fieldEdge: inkAt(moreContrast ? 0.5 : dark ? 0.18 : 0.14)
    readonly property color fieldFocus: inkAt(0.65)
    readonly property color searchFill: inkAt(dark ? 0.075 : 0.055)

    // Materials
    readonly property color glass: dark ? Qt.rgba(48 / 255, 50 / 255, 56 / 255, 0.94) : Qt.rgba(1, 1, 1, 0.94)
    readonly property color glassEdge: moreContrast ? inkAt(0.4) : dark ? Qt.rgba(1, 1, 1, 0.10) : inkAt(0.09)
    readonly property color popoverEdge: inkAt(moreContrast ? 0.4 : dark ? 0.14 : 0.10)
    /// In the order of `Surface.Material`. Glass has no fixed radius, because its ends are semicircles.
    readonly property var materials: [
        { fill: card, edge: separator, radius: cardRadius, shadow: Shadow.Card },
        { fill: glass, edge: glassEdge, shadow: Shadow.Glass },
        { fill: popover, edge: popoverEdge, radius: menuRadius, shadow: Shadow.Menu },
        { fill: popover, edge: popoverEdge, radius: popoverRadius, shadow: Shadow.Menu },
        { fill: popover, edge: popoverEdge, radius: sheetRadius, shadow: Shadow.Sheet }
    ]
    /// In the order of Shadow.Kind.
    readonly property var shadows: [
        { down: 1, blur: 3, color: "#40000000" },
        { down: 2, blur: 5, color: dark ? "#2E000000" : "#0D000000" },
        { down: 2, blur: 7, color: dark ? "#61000000" : "#1A121A33" },
        { down: 8, blur: 18, color: dark ? "#80000000" : "#2E0D1429" },
        { down: 14, blur: 30, color: dark ? "#99000000" : "#420D1429" },
        { down: 0, blur: 5, color: "#54000000" },
        { down: 2, blur: 8, color: "#2E000000" },
        { down: 4, blur: 14, color: dark ? "#80000000" : "#4D0D1429" }
    ]

    // Over pictures and videos, dark in both themes
    readonly property color mediaGlass: Qt.rgba(48 / 255, 50 / 255, 56 / 255, 0.86)
    readonly property color mediaGlassEdge: Qt.rgba(1, 1, 1, 0.10)
    readonly property color mediaInk: "#F2F3F5"
    /// Behind the icon that marks a video.
    readonly property color mediaMark: Qt.rgba(0, 0, 0, 0.55)
    /// Behind text on a picture.
    readonly property color mediaPlate: Qt.rgba(0, 0, 0, 0.65)
    /// Around a video, and in its place while it is loading.
    readonly property color mediaBackground: "#000000"
    readonly property color mediaTrack: Qt.rgba(1, 1, 1, 0.24)
    /// Between controls.
    readonly property color mediaLine: Qt.rgba(1, 1, 1, 0.16)
    /// Behind selected text of a photo.
    readonly property color mediaSelection: Qt.rgba(accentFill.r, accentFill.g, accentFill.b, 0.34)

    // Chats
    /// Behind selected text in the person's own bubbles.
    readonly property color bubbleSelection: "#0A4A94"
    readonly property color bubbleReceived: dark ? "#3A3A3C" : "#E9E9EB"
    /// For received bubbles in a highlighted row, where their normal colour would be invisible.
    readonly property color bubbleHighlighted: inkAt(dark ? 0.13 : 0.09)
    readonly property color bubbleBlue: moreContrast ? accentFill : "#2095FF"
    readonly property color bubbleBlueText: "#FFFFFF"
    readonly property color bubbleGreen: dark ? "#40CF65" : "#30D95B"
    readonly property color bubbleGreenText: "#000000"
    readonly property color reactionOwn: Qt.rgba(accent.r, accent.g, accent.b, dark ? 0.20 : 0.12)
    readonly property color reactionOther: Qt.rgba(secondary.r, secondary.g, secondary.b, dark ? 0.18 : 0.12)
    readonly property color photoEdge: "#FFFFFF"
    readonly property color mapPin: "#D93A30"
    // How strong a wallpaper's colour is at the top and at the bottom of a chat
    readonly property real wallpaperUpper: dark ? 0.10 : 0.19
    readonly property real wallpaperLower: dark ? 0.01 : 0.02
    /// Drawn over the photo of a wallpaper.
    readonly property color wallpaperVeil: dark ? Qt.rgba(0, 0, 0, 0.5) : Qt.rgba(1, 1, 1, 0.48)
    /// Behind texts on a wallpaper.
    readonly property color wallpaperPlate: Qt.rgba(content.r, content.g, content.b, 0.72)
    /// In place of a photo that is still loading. It is opaque, so that nothing below it is visible.
    readonly property color photoRoom: Qt.tint(content, quaternary)
    readonly property color videoFill: Qt.rgba(secondary.r, secondary.g, secondary.b, 0.10)
    readonly property color waveform: Qt.rgba(secondary.r, secondary.g, secondary.b, 0.55)
    readonly property color dueFill: Qt.rgba(accent.r, accent.g, accent.b, 0.09)
    readonly property color highlight: Qt.rgba(accent.r, accent.g, accent.b, 0.12)
    /// Behind words that match a search.
    readonly property color searchMark: dark ? Qt.rgba(1, 214 / 255, 10 / 255, 0.32) : Qt.rgba(1, 204 / 255, 0, 0.32)
    readonly property color dayMarked: Qt.rgba(accent.r, accent.g, accent.b, dark ? 0.20 : 0.13)
    /// Around a picture that doesn't fill its place.
    readonly property color pictureRoom: dark ? Qt.rgba(1, 1, 1, 0.05) : Qt.rgba(0, 0, 0, 0.06)
    readonly property color codeFill: inkAt(0.65 * quaternary.a)
    readonly property color agentBadge: dark ? "#3B3D45" : "#E3E5EA"

    /// The colours of the cards in messages, in the order of `MessageCardStyle.Kind`.
    readonly property var cardTints: [accent, dark ? "#FF86B0" : "#CC2F6A", dark ? "#A3A1FF" : "#5856D6", dark ? "#4FCB9E" : "#147D5B", dark ? "#C690F0" : "#8E44C4", teal, teal]

    // The badges of outside services, the same in both themes
    readonly property color connectorTile: "#FFFFFF"
    readonly property color connectorEdge: Qt.rgba(0, 0, 0, 0.08)
    readonly property color connectorInk: "#000000"
    readonly property color connectorOther: "#8E8E93"

    // A call, dark in both themes
    readonly property color callBackground: "#263347"
    /// The colour at the lower left. `callVeil` makes the upper right corner equally dark.
    readonly property color callBackgroundEnd: "#161E2A"
    readonly property color callVeil: Qt.rgba(0, 0, 0, 0.41)
    readonly property color callInk: "#FFFFFF"
    readonly property color callSecondary: "#B9BEC8"
    readonly property color callFill: Qt.rgba(1, 1, 1, 0.18)
    readonly property color callEnd: "#C93B33"
    readonly property color callAnswer: "#23874A"
    readonly property color callOther: "#636974"
    /// At the top and bottom of a video, so that the texts there are readable.
    readonly property color callUpperShade: Qt.rgba(0, 0, 0, 0.58)
    readonly property color callLowerShade: Qt.rgba(0, 0, 0, 0.68)

    // The locked vault, the same in both themes
    readonly property color vaultBackground: "#13141B"
    readonly property color vaultDot: Qt.rgba(1, 1, 1, 0.12)
    readonly property color vaultGlow: Qt.rgba(88 / 255, 86 / 255, 214 / 255, 0.22)
    readonly property color vaultTile: Qt.rgba(1, 1, 1, 0.09)
    readonly property color vaultEdge: Qt.rgba(1, 1, 1, 0.16)
    readonly property color vaultInk: "#FFFFFF"
    readonly property color vaultSecondary: Qt.rgba(1, 1, 1, 0.75)
    readonly property color vaultButtonText: "#000000"

    // Previews of the light and the dark theme, whichever is active
    readonly property var miniatures: [
        { content: "#FFFFFF", sidebar: "#F1F1F1", line: "#E1E1E1", row: "#C8C9CA", received: "#DFDFE0", green: "#30D95B" },
        { content: "#1C1D21", sidebar: "#292A2E", line: "#35363A", row: "#56575A", received: "#3A3B3F", green: "#40CF65" }
    ]
    readonly property var miniatureButtons: ["#FF5F57", "#FEBC2E", "#28C840"]

    // The opacity of controls
    readonly property real pressedOpacity: 0.65
    readonly property real roundPressedOpacity: 0.5
    readonly property real disabledOpacity: 0.38

    // Text
    readonly property string textFamily: "Inter"
    readonly property string emojiFamily: "Noto Color Emoji"
    readonly property string faceFamily: "Vyn Faces"
    readonly property string codeFamily: Qt.fontFamilies().includes("JetBrains Mono") ? "JetBrains Mono" : "DejaVu Sans Mono"
    /// In the order of Label.Style. `extra` is how much higher a line is than its letters.
    readonly property var textStyles: [
        { size: 26, weight: Font.DemiBold, line: 32, extra: 0, tracking: -0.45, family: textFamily },
        { size: 21, weight: Font.DemiBold, line: 26, extra: 0, tracking: -0.3, family: textFamily },
        { size: 19, weight: Font.DemiBold, line: 24, extra: 1, tracking: -0.25, family: textFamily },
        { size: 15, weight: Font.DemiBold, line: 20, extra: 1, tracking: -0.1, family: textFamily },
        { size: 14, weight: Font.DemiBold, line: 20, extra: 3, tracking: -0.05, family: textFamily },
        { size: 14, weight: Font.Normal, line: 20, extra: 3, tracking: -0.05, family: textFamily },
        { size: 13, weight: Font.Normal, line: 18, extra: 2, tracking: 0, family: textFamily },
        { size: 12, weight: Font.Normal, line: 16, extra: 1, tracking: 0, family: textFamily },
        { size: 11, weight: Font.Normal, line: 14, extra: 0, tracking: 0.05, family: textFamily },
        { size: 10, weight: Font.Normal, line: 12, extra: 0, tracking: 0.1, family: textFamily },
        { size: 12, weight: Font.Normal, line: 19, extra: 3, tracking: 0, family: codeFamily }
    ]

    // Spacing. Views use no other distances.
    readonly property int space2: 2
    readonly property int space4: 4
    readonly property int space6: 6
    readonly property int space8: 8
    readonly property int space10: 10
    readonly property int space12: 12
    readonly property int space14: 14
    readonly property int space16: 16
    readonly property int space20: 20
    readonly property int space24: 24
    readonly property int space32: 32
    readonly property int space40: 40
    readonly property int cardInset: 14
    readonly property int cardGap: 16
    readonly property int groupGap: 32
    readonly property int pageMargin: 40

    // Corners
    readonly property int menuRowRadius: 7
    readonly property int tooltipRadius: 7
    readonly property int popupButtonRadius: 8
    readonly property int tileRadius: 8
    readonly property int codeRadius: 9
    readonly property int listRowRadius: 9
    readonly property int fieldRadius: 10
    readonly property int chatRowRadius: 10
    readonly property int menuRadius: 12
    readonly property int fileCardRadius: 12
    readonly property int popoverRadius: 14
    readonly property int windowRadius: 14
    readonly property int cardRadius: 15
    readonly property int bubbleRadius: 16
    readonly property int sheetRadius: 16
    /// As a part of the picture's side.
    readonly property real groupPictureRadius: 0.28

    /// The colours of the discs with initials.
    readonly property var discs: ["#5856D6", "#0E7C86", "#8E44C4", "#1F6FE0", "#BF5208", "#CC2F6A", "#147D5B"]

    // Motion, in milliseconds
    readonly property int fadeTime: reducedMotion ? 0 : 120
    readonly property int switchTime: reducedMotion ? 0 : 160
    readonly property int pageTime: reducedMotion ? 0 : 200
    readonly property int paneTime: reducedMotion ? 0 : 240

    /// The ink colour at an opacity from 0 to 1.
    function inkAt(opacity: real): color {
        return Qt.rgba(ink.r, ink.g, ink.b, opacity);
    }
}
