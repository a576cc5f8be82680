package com.zozereror.game;

public class VELKORU {
    /** The player has logged out; the publisher's pages. */
    static void loginOutMsg() { Notes.add("VELKORU.loginOutMsg"); }
    static void openFaceBook() { Notes.add("VELKORU.openFaceBook"); }
    static void openTwitter() { Notes.add("VELKORU.openTwitter"); }
}
