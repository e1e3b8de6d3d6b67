import WebKit

/// Hears the app's own page alone: a page within a frame, such as the bank's, must not reach the phone.
final class AppViewController: CAPBridgeViewController {
    private static let calls = "bridge"

    override func capacitorDidLoad() {
        guard let webView, let bridge = webView.navigationDelegate as? WKScriptMessageHandler else { return }
        let content = webView.configuration.userContentController
        content.removeScriptMessageHandler(forName: Self.calls)
        content.add(OwnPageCalls(bridge), name: Self.calls)
    }
}

private final class OwnPageCalls: NSObject, WKScriptMessageHandler {
    private weak var bridge: WKScriptMessageHandler?

    init(_ bridge: WKScriptMessageHandler) {
        self.bridge = bridge
    }

    func userContentController(_ content: WKUserContentController, didReceive message: WKScriptMessage) {
        guard message.frameInfo.isMainFrame else { return }
        bridge?.userContentController(content, didReceive: message)
    }
}

