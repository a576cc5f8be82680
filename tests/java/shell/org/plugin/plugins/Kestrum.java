package org.plugin.plugins;

import com.zozereror.game.Notes;
import com.zozereror.game.Shell;
import java.util.Hashtable;
import org.plugin.protocols.PluginWrapper;

/** A channel whose store takes no money, on the stand-in server's user center. */
public class Kestrum {
    private static final String NAME = "org/plugin/plugins/Kestrum";

    /** Each with the attributes of its element in the channel's file, and what is named below. */
    public void configDeveloperInfo(Hashtable<String, String> info) {
        Notes.add("Kestrum.configDeveloperInfo", info);
        Shell.elsewhere(() -> PluginWrapper.nativeOnConfigResult(NAME, 0, ""));
    }

    public void login(Hashtable<String, String> info) {
        Notes.add("Kestrum.login", info.get("loginType"));
        String ticket = Shell.post("sdk/ticket", "");
        Shell.elsewhere(() -> PluginWrapper.nativeOnLoginResult(NAME, ticket.isEmpty() ? -1 : 0, ticket));
    }

    public void logout(Hashtable<String, String> info) {
        Shell.elsewhere(() -> PluginWrapper.nativeOnLogoutResult(NAME, 0, ""));
    }

    public void payForProduct(Hashtable<String, String> order) {
        Notes.add("Kestrum.payForProduct", order.get("prodId"), order.get("prodName"), order.get("rmb"));
        String proof = Shell.post("store/pay", "orderId=" + order.get("orderId"));
        Shell.elsewhere(() -> PluginWrapper.nativeOnPayResult(NAME, proof.isEmpty() ? -1 : 0, proof));
    }
}
