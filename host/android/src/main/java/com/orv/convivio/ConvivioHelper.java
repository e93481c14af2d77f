package com.orv.convivio;

import android.content.Context;
import android.content.SharedPreferences;
import org.libsdl.app.SDLActivity;

/** Who plays: the guest to whom the first farm belongs, until the game names somebody else. */
public final class ConvivioHelper {
    private static final String GUEST = "{\"id\": \"1001\", \"username\": \"Plum Hollow\"}";

    private ConvivioHelper() {}

    public static native void loginSucceed(String user);

    public static void logIn() { loginSucceed(kept().getString("user", GUEST)); }
    public static void saveUser(String user) { kept().edit().putString("user", user).apply(); }

    private static SharedPreferences kept() { return SDLActivity.getContext().getSharedPreferences("player", Context.MODE_PRIVATE); }
}
