package com.kelvohr.app;

import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {}
