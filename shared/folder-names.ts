const WINDOWS_DEVICES = /^(?:con|prn|aux|nul|com[1-9]|lpt[1-9])(?:\..*)?$/i

/** Whether every system that we run on can make a folder of this name, and no command mistakes it for an option. */
export const isFolderName = (name: string) => /^[a-z0-9][\w.-]{0,119}$/i.test(name) && !WINDOWS_DEVICES.test(name)
