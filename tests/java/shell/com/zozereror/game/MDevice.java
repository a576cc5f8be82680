package com.zozereror.game;

public class MDevice {
    /** The notification through which the player opened the game. */
    static String opener = "";

    /** Another version drops what was downloaded for the last one. */
    static String getAppVersion() { return "1.0.0"; }
    /** The app's own name, by which the chat's servers know it. */
    static String getPackageName() { return "com.zozereror.game"; }
    /** Any text that stays the same on this device. */
    static String getMacAddress() { return "02:00:00:00:00:01"; }
    /** False: the player is asked before large downloads. Is little memory left? */
    static boolean isWiFiActive() { return true; }
    static boolean lowMemory() { return false; }
    /** In the phone's own apps: a page, or the app store's (market:); the clipboard; a mail, to this address if there is one. */
    static void openURL(String url) { Notes.add("MDevice.openURL", url); }
    static void pasteboard_copy(String text) { Notes.add("MDevice.pasteboard_copy", text); }
    static void sendBugEmail(String address, String text) { Notes.add("MDevice.sendBugEmail", address, text); }
    /** Milliseconds of this file; 0 when there is no such sound. By it speakers in stories wait for their voices. */
    static int getSoundDuration(String path) { return new java.io.File(path).isFile() ? 2500 : 0; }

    /** Reminders, so many seconds from now: stamina at noon, and in the evening; an expedition is back; the guild's war. */
    static void schedulePushVerify(long seconds, String text) { Notes.add("MDevice.schedulePushVerify", seconds, text); }
    static void schedulePushReward(long seconds, String text) { Notes.add("MDevice.schedulePushReward", seconds, text); }
    static void schedulePushTansuo(long seconds, String text) { Notes.add("MDevice.schedulePushTansuo", seconds, text); }
    static void scheduleLocalNotification(long seconds, String text) {
        Notes.add("MDevice.scheduleLocalNotification", seconds, text);
    }
    /** All of these: the player is here. */
    static void cancelAllLocalNotifications() { Notes.add("MDevice.cancelAllLocalNotifications"); }
    /** Which of them opened the game, in the same order; until it is opened in another way. */
    static boolean isFromPushVerify() { return opener.equals("Verify"); }
    static boolean isFromPushReward() { return opener.equals("Reward"); }
    static boolean isFromPushTansuo() { return opener.equals("Tansuo"); }
    static boolean isFromPushWar() { return opener.equals("War"); }
}
