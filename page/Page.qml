import QtQuick
import QtWebEngine

/// A page that an agent has built. It can't leave its place, open anything or ask the person for anything: all that
/// it has is what it shows, and what it posts.
Window {
    id: window

    required property var messenger
    /// As JavaScript writes it.
    property string text
    /// Stands before the page's text, so that the page can only add to it: plain http would reach services on this
    /// computer and in its network, which often obey whoever asks.
    readonly property string policy: `<!doctype html><meta http-equiv="Content-Security-Policy" ` + `content="default-src https: data: blob: 'unsafe-inline' 'unsafe-eval'">`

    visible: true

    Item {
        id: rest
    }

    Item {
        activeFocusOnTab: true
        onActiveFocusChanged: activeFocus && window.messenger.leave(false)
    }

    WebEngineView {
        id: page

        anchors.fill: parent
        focus: true
        activeFocusOnTab: true
        profile: WebEngineProfile {
            offTheRecord: true
        }
        settings.errorPageEnabled: false
        settings.javascriptCanOpenWindows: false
        settings.pluginsEnabled: false
        settings.pdfViewerEnabled: false
        settings.navigateOnDropEnabled: false
        settings.localContentCanAccessFileUrls: false
        settings.unknownUrlSchemePolicy: WebEngineSettings.DisallowUnknownUrlSchemes

        Component.onCompleted: {
            webChannel.registerObject("artifact", window.messenger);
            // The page finds what it posts to, and nothing else of the channel. It may replace any function, also those
            // that values are written with: only its own value passes through one, and that one is kept from before.
            const script = WebEngine.script();
            script.injectionPoint = WebEngineScript.DocumentCreation;
            script.worldId = WebEngineScript.MainWorld;
            script.runsOnSubFrames = false;
            script.sourceCode = `(() => {
                const transport = window.qt && qt.webChannelTransport;
                if (!transport)
                    return;
                const send = transport.send.bind(transport);
                const written = JSON.stringify;
                delete window.qt;
                window.webkit = { messageHandlers: { artifact: { postMessage: body => {
                    send('{"type":6,"id":0,"object":"artifact","method":"post","args":[' + written(body) + ']}');
                } } } };
            })()`;
            userScripts.insert(script);
        }

        // A page that loads itself anew is written again.
        onLoadingChanged: loading => {
            if (window.text !== "" && loading.status === WebEngineView.LoadSucceededStatus)
                runJavaScript(`document.open(); document.write(${JSON.stringify(window.policy)} + ${window.text}); document.close()`, () => window.messenger.shown());
        }
        onNavigationRequested: request => {
            const address = request.url.toString();
            if (address !== "about:blank" && address !== "about:srcdoc")
                request.reject();
        }
        onRenderProcessTerminated: Qt.exit(3)

        onContextMenuRequested: request => request.accepted = true
        onJavaScriptDialogRequested: request => {
            request.accepted = true;
            request.dialogReject();
        }
        onFileDialogRequested: request => {
            request.accepted = true;
            request.dialogReject();
        }
        onColorDialogRequested: request => {
            request.accepted = true;
            request.dialogReject();
        }
        onAuthenticationDialogRequested: request => {
            request.accepted = true;
            request.dialogReject();
        }
        onFeaturePermissionRequested: (origin, feature) => grantFeaturePermission(origin, feature, false)
        onFullScreenRequested: request => request.reject()
    }

    Item {
        activeFocusOnTab: true
        onActiveFocusChanged: activeFocus && window.messenger.leave(true)
    }

    Connections {
        target: page.profile

        function onDownloadRequested(download) {
            download.cancel();
        }
    }

    Connections {
        target: window.messenger

        function onDocumentReceived(text, zoom) {
            window.text = text;
            page.zoomFactor = zoom;
            page.url = "about:blank";
        }

        function onReceiptReceived(packet) {
            page.runJavaScript(`window.__vynArtifactReceipt(${packet})`);
        }

        function onEntered(forward) {
            // It looks for its first or last element only when the keyboard comes from elsewhere.
            rest.forceActiveFocus();
            page.forceActiveFocus(forward ? Qt.TabFocusReason : Qt.BacktabFocusReason);
        }
    }
}
