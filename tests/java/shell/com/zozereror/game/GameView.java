package com.zozereror.game;

/** Where an app shows the game: the entries of the library, and what the game asks of the view. */
public class GameView {
    public static final int BEGAN = 0, MOVED = 1, ENDED = 2, CANCELLED = 3;
    public static final int BACKSPACE = 0, RETURN = 1, TAB = 2;

    public static native void setFolders(String resources, String data);
    public static native void surfaceCreated(int width, int height);
    public static native void surfaceChanged(int width, int height);
    public static native boolean drawFrame();
    public static native void toBackground();
    public static native void toForeground();
    public static native void touch(int kind, int finger, float x, float y);
    public static native void type(String text);
    public static native void compose(String text);
    public static native void press(int key);
    public static native void keyboardCovers(int height);

    static void showKeyboard(boolean isShown) {
        Notes.add("GameView.showKeyboard", isShown);
    }
}
