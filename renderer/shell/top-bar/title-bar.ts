const PRESSABLE = 'a, button, input, select, textarea, [role="button"], [data-no-window-drag="true"]'

/** Whether a press means the window. React tells the bar of presses in its menus too, which stand elsewhere. */
export const isBareBar = (bar: Element, pressed: Element) => bar.contains(pressed) && !pressed.closest(PRESSABLE)
